#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/account/Town.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Prices.h"
#include "game/config/MoneyType.h"
#include "game/config/PetGrowth.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Pets.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/PriceButton.h"
#include "game/panels/pets/PetFace.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/BaseFullViewNotification.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

using PetGrowth::mostLevels, PetGrowth::mostStars;

constexpr int notForSale = static_cast<int>(MoneyType::None);

// All pets of the game. One of them follows the player through the town and into runs. Players feed pets to
// raise their level, and give them stars and sigils.
class NewPetsNotification : public BaseFullViewNotification {
public:
    struct PetItem : Elements {
        EL(Image, iconImg);
        EL(Image, ligtImg);  // this pet is shown
        EL(Image, wornImg);  // this pet follows the player
    };
    struct SkillItem : Elements {
        EL(Image, iconImg);
        EL(Label, skillNameTxt);
        EL(Label, unlockTxt);
    };
    struct JewelItem : Elements {
        EL(Image, jewelBgImg);
        EL(Image, iconImg);
        EL(Image, nomalImg);  // empty
        EL(Image, lockImg);
    };
    Rows<PetItem> petBtn{*this, "petBtn"};
    EL(Image, petImg);
    EL(Label, petNameTxt);
    EL(Label, petTypeTxt);
    EL(Label, petClassTxt);
    Numbered<Image> classGroup{*this, "Class", mostStars};
    EL(Label, petLevelTxt);
    EL(Button, levelupBtn);
    EL(Button, bakeBtn);
    EL(Button, equipBtn);
    EL(Button, carryBtn);
    EL(Button, takeOffBtn);
    Group<PriceButton> getBtn{*this, "getBtn"};
    EL(Button, specialGetBtn);  // instead of getBtn, if the pet isn't for sale
    Rows<SkillItem> skillItem{*this, "skillItem"};
    Rows<JewelItem> jewelItem{*this, "jewelItem"};
    EL(Button, checkSkillBtn);
    EL(Box, skillInfoObj);
    EL(Image, skillIconImg);
    EL(Label, skillNameTxt);
    EL(Label, skillStateTxt);
    EL(Label, skillContentTxt);
    EL(Button, skillCloseBtn);

protected:
    void SetData() override { titleText->text = Utils::GetTranslationSafely("魔盒守护兽"); }

    void Awake() override {
        BaseFullViewNotification::Awake();
        levelupBtn->SetClick([this] { Open("NewPetsLevelUpNotification"); });
        bakeBtn->SetClick([this] { Open("NewPetsUpgradeNotification"); });
        equipBtn->SetClick([this] { Open("NewPetsGemEquipNotification"); });
        carryBtn->SetClick([this] { TakeAlong(true); });
        takeOffBtn->SetClick([this] { TakeAlong(false); });
        specialGetBtn->SetClick([] { Toast("限特殊活动获取"); });
        getBtn->Buys<S2C_UnlockPet>([this]() -> std::optional<C2S_UnlockPet> {
            if (FindPet(shownPet).petlevel >= 0) return {};
            C2S_UnlockPet request;
            request.petId = shownPet;
            return request;
        });
        checkSkillBtn->SetClick([this] { ShowSkillInfo(true); });
        skillCloseBtn->SetClick([this] { ShowSkillInfo(false); });

        OnReply<S2C_UnlockPet>([this](const S2C_UnlockPet& reply) { Tell(reply.rtCode, "解锁成功"); });
        OnReply<S2C_UsePet>(
            [this](const S2C_UsePet& reply) { Tell(reply.rtCode, isTaken ? "已出战" : "已休战"); });
        OnReply<S2C_UpgradePet>([this](const S2C_UpgradePet&) { ShowPet(); });
        OnReply<S2C_EquipPetSigil>([this](const S2C_EquipPetSigil&) { ShowPet(); });
    }

    void OnShow() override {
        BaseFullViewNotification::OnShow();
        const auto& pets = UserDataManager::Instance()->petDataArray;
        const auto worn = std::ranges::find(pets, true, &MyPetData::iswear);
        const auto shown = worn == pets.end() ? pets.begin() : worn;
        shownPet = shown == pets.end() ? "" : std::string(shown->petid);
        if (opening) opening->Kill();  // or the explanation would still appear
        skillInfoObj->SetActive(false);
        ShowPet();
    }

    void UpdateByReconnect() override { ShowPet(); }

    // The town must show the new pet.
    void OnCloseBtnClick() override {
        BaseFullViewNotification::OnCloseBtnClick();
        Town::Instance().RecreatePlayer();
    }

private:
    void Open(const char* panel) { UIPanelManager::ShowPanel(panel, FindPet(shownPet)); }

    void Tell(int16_t returnCode, const char* done) {
        ShowPet();
        if (returnCode == ApiMessage::Success) Toast(done);
    }

    void TakeAlong(bool isMeant) {
        C2S_UsePet request;
        request.petId = shownPet;
        request.iswear = isTaken = isMeant;
        taking.Ask<S2C_UsePet>(request);
    }

    void ShowSkillInfo(bool isShown) {
        if (opening) opening->Kill();
        SceneObject& info = *skillInfoObj.Object();
        if (!info.IsActiveSelf()) info.localScale = {0, 0};
        info.SetActive(true);
        const float scale = isShown ? 1 : 0;
        opening = Animate::Scale(info, {scale, scale}, 0.5f);
        opening->OnComplete([&info, isShown] { info.SetActive(isShown); });  // it would still catch taps
    }

    void ShowPet() {
        petBtn.Fill(UserDataManager::Instance()->petDataArray,
                    [this](PetItem& item, const MyPetData& pet, int) {
                        item.iconImg->SetSprite(pet.row->HeadPath);
                        item.iconImg->isGrey = pet.petlevel < 0;
                        item.ligtImg->SetActive(pet.petid == shownPet);
                        item.wornImg->SetActive(pet.iswear);
                        item.SetClick([this, id = std::string(pet.petid)] {
                            shownPet = id;
                            ShowPet();
                        });
                    });
        const MyPetData pet = FindPet(shownPet);
        if (!pet.row) return;
        const PetConfigRow& row = *pet.row;
        petImg->SetSprite(row.PetSpritePath);
        petImg->isGrey = pet.petlevel < 0;
        petNameTxt->text = row.Translate(row.Name_TxLocalize);
        petTypeTxt->text = row.Translate(row.TypeName_TxLocalize);
        petClassTxt->SetActive(pet.petstarlevel >= 0);
        petClassTxt->text = StarText(pet.petstarlevel);
        for (int i = 0; i < classGroup.Count(); i++) classGroup[i].SetActive(i < pet.petstarlevel);
        petLevelTxt->text = Text("Lv.{0}", std::max<int>(pet.petlevel, 1));
        ShowSkills(pet);
        ShowSigils(pet);
        ShowButtons(pet);
    }

    // First what the pet's level gives the player, then the pet's own skills.
    void ShowSkills(const MyPetData& pet) {
        struct Skill {
            std::string icon, name, text;
        };
        std::vector<Skill> skills;
        const PetConfigRow& row = *pet.row;
        const auto& gain =
            *PetAdditionConfig::Instance->Get(Text("{0}{1}", row.ID, std::max<int>(pet.petlevel, 1)));
        for (size_t i = 0; i < gain.SkillType.size() && gain.SkillType[i] == 0; i++)
            skills.push_back({gain.SkillSpritePath.at(i), gain.Translate(gain.SkillName_TxLocalize.at(i)),
                              gain.Translate(gain.SkillEffect_TxLocalize.at(i))});
        for (size_t i = 0; i < row.SkillType.size(); i++)
            skills.push_back({row.SkillSpritePath.at(i), row.Translate(row.SkillName_TxLocalize.at(i)),
                              Utils::FormatTerm("PetUnlock1", row.SkillUnlock.at(i))});
        skillItem.Fill(skills, [](SkillItem& item, const Skill& skill, int) {
            item.iconImg->SetSprite(skill.icon);
            item.skillNameTxt->text = skill.name;
            item.unlockTxt->text = skill.text;
        });

        constexpr int main = 1;
        const auto own = std::ranges::find(row.SkillType, main);
        const bool hasMain = !row.SkillHeadSpritePath.empty() && own != row.SkillType.end();
        checkSkillBtn->SetActive(hasMain);
        if (!hasMain) return;
        const auto place = static_cast<size_t>(own - row.SkillType.begin());
        const int unlock = row.SkillUnlock.at(place);
        skillIconImg->SetSprite(row.SkillHeadSpritePath);
        skillNameTxt->text = row.Translate(row.SkillName_TxLocalize.at(place));
        skillContentTxt->text = row.Translate(row.SkillIntroduce_TxLocalize);
        skillStateTxt->text = unlock < pet.petlevel ? Utils::GetTranslationSafely("已掌握")
                                                    : Utils::FormatTerm("PetUnlock2", unlock);
    }

    void ShowSigils(const MyPetData& pet) {
        jewelItem.Fill(pet.row->JewelOrder, [&](JewelItem& item, int type, int index) {
            const int sigil = pet.petgemarray.at(static_cast<size_t>(index));
            item.jewelBgImg->SetSprite(Text("NewPetsNotification/PetGemBar_{0}", type + 1));
            item.lockImg->SetActive(sigil < 0);
            item.nomalImg->SetActive(sigil == 0);
            item.iconImg->SetActive(sigil > 0);
            if (sigil > 0) item.iconImg->SetSprite(MaterialConfig::Instance->Get(sigil)->UISpritePathBig);
        });
    }

    void ShowButtons(const MyPetData& pet) {
        const bool isOwned = pet.petlevel >= 0, isForSale = pet.row->MoneyType != notForSale;
        getBtn->SetActive(!isOwned && isForSale);
        specialGetBtn->SetActive(!isOwned && !isForSale);
        if (isForSale)
            getBtn->Show(pet.row->MoneyType, pet.row->UnlockNeedNum,
                         UIUtils::Buying(pet.row->Translate(pet.row->Name_TxLocalize)));
        levelupBtn->SetActive(isOwned && pet.petlevel < mostLevels);
        bakeBtn->SetActive(isOwned && pet.petstarlevel < mostStars);
        equipBtn->SetActive(isOwned);
        carryBtn->SetActive(isOwned && !pet.iswear);
        takeOffBtn->SetActive(isOwned && pet.iswear);
    }

    std::string shownPet;
    bool isTaken = false;  // what the last request asked for
    Awaited taking;
    TweenPtr opening;  // opens or closes the skill's explanation
};

const PanelClass<NewPetsNotification> registered;

}  // namespace

}  // namespace vobrk
