#include "game/panels/pets/NewPetsGemEquipNotification.h"

#include <algorithm>

#include "game/account/TimeTexts.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/app/SpriteManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/pets/PetFace.h"
#include "game/panels/pets/Sigils.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

using Panel = NewPetsGemEquipNotification;

const auto registered = PanelClass<Panel>({}, {{"OnModeBtnClick", MethodOf<Panel>(&Panel::OnModeBtnClick)},
                                               {"GetClickIndex", MethodOf<Panel>(&Panel::GetClickIndex)}});

constexpr int kinds = 4;

std::string Listing(const std::vector<std::pair<int, int>>& sigils) {
    std::vector<std::string> all;
    for (auto [id, num] : sigils) all.push_back(Text("{0}{1}", id, num));
    return Join(all, ";");
}

}  // namespace

void Panel::ShowWithParams(MyPetData data) {
    shownPet = data.petid;
    Show();
}

// If no pet was named, shows the one that follows the player, or else one that the account owns.
void Panel::Show() {
    const auto& pets = UserDataManager::Instance()->petDataArray;
    if (shownPet.empty() && !pets.empty()) {
        auto rank = [](const MyPetData& pet) { return pet.iswear ? 2 : pet.petlevel > 0 ? 1 : 0; };
        shownPet = std::ranges::max_element(pets, {}, rank)->petid;
    }
    BaseUIPanel::Show();
    OnModeBtnClick(Equip);
}

void Panel::Awake() {
    BaseUIPanel::Awake();
    for (int i = 0; i < tabBtn.Count(); i++) tabBtn[i].SetClick([this, i] { OnModeBtnClick(i); });
    collectBtn->SetClick([] { UIPanelManager::ShowPanel("NewPetSigilCollectionNotification"); });
    craftBtn->SetClick([this] { OnCraftBtnClick(); });
    allCraftBtn->SetClick([] {
        Sigils::CanCraft() ? UIPanelManager::ShowPanel("NewPetsSigilCraftNotification")
                           : Toast("未达到合成条件");
    });
    for (int i = 0; i <= kinds; i++)
        dropdown->options.push_back({UIUtils::FastGetBaseTxLocalizeConfigLocalize("PetDropTypeName", i),
                                     SpriteManager::LoadSpriteForce(Sigils::KindPicture(i))});
    constexpr const char* arrow = "NewPetsNotification/PetGemBigBarCheckBtnPoint";
    UIUtils::FastSetMyDropDownImage(*dropdown, *down, arrow, arrow);
    dropdown->onValueChanged.Add(Listener<int>([this](int index) {
        kind = index;
        ShowList();
    }));
    OnReply<S2C_ForgePetSigil>([this](const S2C_ForgePetSigil& reply) { OnForgePetSigil(reply); });
    OnReply<S2C_EquipPetSigil>([this](const S2C_EquipPetSigil& reply) { OnEquipPetSigil(reply); });
}

void Panel::OnHide() {
    BaseUIPanel::OnHide();
    StopDragging();
}

void Panel::OnModeBtnClick(int index) {
    mode = index == Equip ? Equip : Craft;
    StopDragging();
    equipObj->SetActive(mode == Equip);
    craftObj->SetActive(mode == Craft);
    for (int i = 0; i < tabBtn.Count(); i++) {
        const bool isOn = i == mode;
        tabBtn[i].IconImg->SetSprite(Text("NewPetsNotification/Pet_tagBtnIcon_{0}_{1}", i + 1, isOn ? 1 : 2));
        tabBtn[i].TabText->textColor = isOn ? Color() : Utils::RGBAInt2Color(175, 141, 121);
        tabBtn[i].Root()->GetComponent<Widget>()->SetSprite(isOn ? "Panels/tab_on" : "Panels/tab");
    }
    ShowFromStart();
}

void Panel::ShowFromStart() {
    kind = 0;
    const std::vector<int> listed = Listed();
    chosen = listed.empty() ? 0 : listed[0];
    ShowAll();
}

// --- The view

void Panel::ShowAll() {
    dropdown->SetValueWithoutNotify(kind);
    ShowSlots();
    ShowList();
}

std::vector<int> Panel::Listed() const {
    std::vector<int> listed = Sigils::Owned();
    std::erase_if(listed, [&](int id) {
        const PetSigilConfigRow& row = Sigils::RowOf(id);
        return (mode == Craft && row.Rarity == Sigils::Best) || (kind != 0 && row.Type != kind);
    });
    return listed;
}

void Panel::ShowList() {
    const std::vector<int> listed = Listed();
    noneText->SetActive(listed.empty());
    item.Fill(listed, [this](Item& item, int sigil, int) {
        item.stillImg->SetSprite(Sigils::PictureOf(sigil));
        item.iconImg->SetSprite(Sigils::PictureOf(sigil));
        item.numTxt->text = std::to_string(Utils::GetMoneyNum(sigil));
        item.sigil = sigil;
        item.SetClick([this, sigil] { Choose(sigil); });
        LetDrag(*item.iconImg, {sigil});
    });
    ShowChosen();
}

void Panel::Choose(int sigil) {
    chosen = sigil;
    ShowChosen();
}

void Panel::ShowChosen() {
    for (int i = 0; i < item.Count(); i++) item[i].lightImg->SetActive(item[i].sigil == chosen);
    topObj->SetActive(chosen > 0);
    if (chosen > 0) {
        const int type = Sigils::RowOf(chosen).Type;
        showIconImg->SetSprite(Sigils::PictureOf(chosen));
        Sigils::ShowName(*showNameTxt, chosen);
        jewelRariety->SetSprite(Text("NewPetsNotification/PetGemSmallBar_{0}", type + 1));
        kindTxt->text = Sigils::KindName(type);
        showIntroTxt->text = Sigils::TextOf(chosen);
    }
    ShowCrafting();
}

void Panel::ShowSlots() {
    const MyPetData pet = FindPet(shownPet);
    if (!pet.row) return;
    petImg->SetSprite(pet.row->PetSpritePath);
    for (int i = 0; i < slot.Count(); i++) {
        const auto place = static_cast<size_t>(i);
        const int type = pet.row->JewelOrder.at(place), sigil = pet.petgemarray.at(place);
        Slot& one = slot[i];
        one.bgImg->SetSprite(Text("NewPetsNotification/PetGemBar_{0}", type + 1));
        one.nameBg->SetSprite(Text("NewPetsNotification/PetGemSmallBar_{0}", type + 1));
        one.NameTxt->text = Sigils::KindName(type);
        one.stateImg->SetActive(sigil <= 0);
        one.stateImg->SetSprite(sigil < 0 ? "NewPetsNotification/PetGemBar_Lock"
                                          : "NewPetsNotification/PetGemBar_Plus");
        one.iconImg->SetActive(sigil > 0);
        one.TitleTxt->SetActive(sigil > 0);
        if (sigil > 0) {
            one.iconImg->SetSprite(Sigils::PictureOf(sigil));
            Sigils::ShowName(*one.TitleTxt, sigil);
            one.iconImg->SetClick([this, sigil] {
                kind = 0;
                chosen = sigil;
                ShowAll();
            });
        }
        one.IntroTxt->text = sigil > 0 ? Sigils::TextOf(sigil)
                             : sigil < 0
                                 ? Utils::FormatTerm("PetUnlock", UIUtils::ConvertToChinese(i + 1), i + 1)
                                 : Utils::GetTranslationSafely("PetSigil");
        LetDrag(*one.iconImg, {sigil, i});
    }
}

// --- Crafting

void Panel::ShowCrafting() {
    const auto* row = chosen > 0 ? &Sigils::RowOf(chosen) : nullptr;
    const auto* made = row ? PetSigilConfig::Instance->TryGet(row->ForgeTarget) : nullptr;
    const int owned = row ? Utils::GetMoneyNum(chosen) : 0;
    for (int i = 0; i < ingredient.Count(); i++) {
        ingredient[i].SetActive(made && i < owned);
        if (made) ingredient[i].SetSprite(row->UISprite);
    }
    craftIconImg->SetActive(made != nullptr);
    infoObj->SetActive(made != nullptr);
    const bool isEnough = made && owned >= row->ForgeNum;
    if (made) {
        craftIconImg->SetSprite(made->UISprite);
        craftIconImg->alpha = isEnough ? 1 : 0.5f;
        Sigils::ShowName(*craftInfoNameTxt, made->ID);
        craftInfoIntroTxt->text = Sigils::TextOf(made->ID);
    }
    const bool canCraft = Sigils::CanCraft();
    for (Button* button : {craftBtn.Get(), allCraftBtn.Get()}) Utils::SetUsable(*button, canCraft, true);
}

void Panel::OnCraftBtnClick() {
    const int needed = chosen > 0 ? Sigils::RowOf(chosen).ForgeNum : 0;
    if (needed == 0 || Utils::GetMoneyNum(chosen) < needed) return Toast("未达到合成条件");
    clickIndex = 0;
    C2S_ForgePetSigil request;
    request.sigilIdArray = {chosen};
    request.sigilNumArray = {needed};
    crafting.Ask<S2C_ForgePetSigil>(request);
}

void Panel::OnForgePetSigil(const S2C_ForgePetSigil& reply) {
    if (reply.rtCode != ApiMessage::Success) return Toast("合成失败");
    std::vector<std::pair<int, int>> used, made, owned;
    for (const MaterialData& material : reply.materialData)
        (material.num < 0 ? used : made).emplace_back(material.id, material.num);
    for (int id : Sigils::Owned()) owned.emplace_back(id, Utils::GetMoneyNum(id));
    LogManager::LogEventToServer(
        30023, {"0", std::to_string(clickIndex), Listing(used), Listing(made), Listing(owned)});
    ShowFromStart();
    Toast("合成成功");
}

void Panel::OnEquipPetSigil(const S2C_EquipPetSigil& reply) {
    const bool isPut = reply.type == 0, isDone = reply.rtCode == ApiMessage::Success;
    ShowAll();
    Toast(isDone ? isPut ? "装配成功" : "卸下成功" : isPut ? "装配失败" : "卸下失败");
}

}  // namespace vobrk
