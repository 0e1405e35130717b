// The panels that give a pet its next level or its next star.
#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/config/PetGrowth.h"
#include "game/config/tables/Pets.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Costs.h"
#include "game/panels/pets/PetFace.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

using namespace PetGrowth;

template <class Row>
PriceList PricesOf(const Row* row) {
    PriceList prices;
    for (size_t i = 0; row && i < std::min(row->Type.size(), row->Num.size()); i++)
        prices.push_back({row->Type[i], row->Num[i]});
    return prices;
}

void Ask(Awaited& awaited, const std::string& pet, Step step) {
    C2S_UpgradePet request;
    request.petId = pet;
    request.type = step;
    awaited.Ask<S2C_UpgradePet>(request);
}

void Report(const S2C_UpgradePet& reply, int before, int now) {
    std::vector<std::string> ids, nums;
    for (const MaterialData& material : reply.materialData) {
        ids.push_back(std::to_string(material.id));
        nums.push_back(std::to_string(material.num));
    }
    LogManager::LogEventToServer(30022, {"0", reply.petId, std::to_string(reply.type), Join(ids, ";"),
                                         Join(nums, ";"), std::to_string(before), std::to_string(now)});
}

// The common base of both panels. They stay open for the next step.
class PetGrowthPanel : public BaseUIPanel {
public:
    Group<PetFace> pet{*this, "pet"};
    Costs cost{*this, "cost"};
    EL(Button, upgradeBtn);

    void ShowWithParams(MyPetData data) {
        shownPet = data.petid;
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        upgradeBtn->SetClick([this] { OnUpgradeBtnClick(); });
        OnReply<S2C_UpgradePet>([this](const S2C_UpgradePet& reply) {
            if (reply.petId == shownPet) OnUpgradePet(reply);
        });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        UpdatePetInfo();
    }
    void UpdateByReconnect() override { UpdatePetInfo(); }
    virtual void UpdatePetInfo() = 0;
    virtual void OnUpgradeBtnClick() = 0;
    virtual void OnUpgradePet(const S2C_UpgradePet& reply) = 0;

    void ShowPrices(const PriceList& prices, bool isReady) {
        cost.Show(prices);
        upgradeBtn->arrange = [this, prices, isReady] {  // the player may buy materials meanwhile
            const bool isEnough = std::ranges::all_of(
                prices, [](const Price& price) { return Utils::IsMoneyEnough(price.moneyType, price.num); });
            Utils::SetUsable(*upgradeBtn, isEnough && isReady, true);
        };
    }

    std::string shownPet;
    int shown = 0;  // the level or the stars
    Awaited raising;
};

// The panel for levels. It shows each value now and after the next level.
class NewPetsLevelUpNotification : public PetGrowthPanel {
public:
    struct SkillItem : Elements {
        EL(Image, iconImg);
        EL(Label, skillNameTxt);
        EL(Label, nowTxt);
        EL(Label, unlockTxt);
    };
    EL(Label, levelTxt);
    EL(Label, targetTxt);
    Rows<SkillItem> skillItem{*this, "skillItem"};

protected:
    void UpdatePetInfo() override {
        const MyPetData data = FindPet(shownPet);
        if (!data.row) return;
        pet->Show(data);
        shown = std::max<int>(data.petlevel, 1);
        levelTxt->text = std::to_string(shown);
        targetTxt->text = std::to_string(shown + 1);
        const auto* now = PetAdditionConfig::Instance->TryGet(Text("{0}{1}", shownPet, shown));
        const auto* next = PetAdditionConfig::Instance->TryGet(Text("{0}{1}", shownPet, shown + 1));
        skillItem.Fill(next ? next->SkillType : std::vector<int>(), [&](SkillItem& item, int, int index) {
            const auto i = static_cast<size_t>(index);
            item.iconImg->SetSprite(next->SkillSpritePath.at(i));
            item.skillNameTxt->text = next->Translate(next->SkillName_TxLocalize.at(i));
            const bool isNew = !now || i >= now->SkillEffect_TxLocalize.size();
            item.nowTxt->text = isNew ? "" : now->Translate(now->SkillEffect_TxLocalize[i]);
            item.unlockTxt->text = next->Translate(next->SkillEffect_TxLocalize.at(i));
            item.unlockTxt->SetActive(item.nowTxt->text != item.unlockTxt->text);
        });
        ShowPrices(Prices(), shown < data.petstarlevel * levelsOfStar);
        upgradeBtn->SetActive(shown < mostLevels);
    }

    void OnUpgradeBtnClick() override {
        if (shown >= mostLevels) return Toast("守护兽已满级");
        if (shown >= FindPet(shownPet).petstarlevel * levelsOfStar)
            return Toast("守护兽已到当前阶级下的最高等级");
        if (!Prices().empty() && cost.IsEnough()) Ask(raising, shownPet, Level);
    }

    void OnUpgradePet(const S2C_UpgradePet& reply) override {
        if (reply.rtCode != ApiMessage::Success) return Toast("升级失败");
        const int before = shown, now = FindPet(shownPet).petlevel;
        Report(reply, before, now);
        UpdatePetInfo();
        if (now >= mostLevels) Hide();
        Toast("升级成功");
    }

private:
    PriceList Prices() const {
        return PricesOf(PetLevelConfig::Instance->TryGet(Text("{0}{1}", shownPet, shown)));
    }
};

class NewPetsUpgradeNotification : public PetGrowthPanel {
public:
    Numbered<Image> classGroup{*this, "Class", mostStars};
    Numbered<Image> lightGroup{*this, "LightImg", mostStars};  // around the next star
    EL(Label, levelTxt);
    EL(Label, magicTxt);

protected:
    void UpdatePetInfo() override {
        const MyPetData data = FindPet(shownPet);
        if (!data.row) return;
        pet->Show(data);
        shown = std::max<int>(data.petstarlevel, 0);
        for (int i = 0; i < mostStars; i++) {
            classGroup[i].SetActive(i < shown);
            lightGroup[i].SetActive(i == shown);
        }
        const bool isFull = shown >= mostStars;
        auto gain = [](int now, int more) { return Text("{0} <color=#67FF42>+{1}</color>", now, more); };
        levelTxt->text =
            isFull ? Utils::GetTranslationSafely("已满阶") : gain(shown * levelsOfStar, levelsOfStar);
        magicTxt->text = gain(shown, 1);
        magicTxt->SetActive(!isFull);
        if (!isFull) ShowPrices(Prices(), data.petlevel >= shown * levelsOfStar);
        upgradeBtn->SetActive(!isFull);
    }

    void OnUpgradeBtnClick() override {
        if (shown >= mostStars) return Toast("守护兽已满阶");
        if (FindPet(shownPet).petlevel < shown * levelsOfStar)
            return Toast("守护兽需达到{0}等级", shown * levelsOfStar);
        std::vector<int> types, nums;
        for (const Price& price : Prices()) {
            types.push_back(price.moneyType);
            nums.push_back(price.num);
        }
        auto raise = [self = Ref(this), pet = shownPet, stars = shown] {
            if (self && self->shownPet == pet && self->shown == stars) Ask(self->raising, pet, Star);
        };
        UIUtils::ShowMoreToastToBuy(types, nums, raise, Utils::GetTranslationSafely("升阶"));
    }

    void OnUpgradePet(const S2C_UpgradePet& reply) override {
        if (reply.rtCode != ApiMessage::Success) return Toast("升阶失败");
        const int before = shown;
        UpdatePetInfo();
        Report(reply, before, shown);
        if (shown > before) Animate::Pop(*classGroup[shown - 1].Owner(), 0.4f);
        Toast("升阶成功");
    }

private:
    PriceList Prices() const {
        return PricesOf(PetStarLevelConfig::Instance->TryGet(StarKey(shownPet, shown)));
    }
};

const PanelClass<NewPetsLevelUpNotification> levelUp;
const PanelClass<NewPetsUpgradeNotification> upgrade;

}  // namespace

}  // namespace vobrk
