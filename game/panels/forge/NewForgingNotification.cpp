#include <algorithm>

#include "game/account/ForgedWeapons.h"
#include "game/config/Forging.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"
#include "game/panels/forge/NewForgingNotification.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const PanelClass<NewForgingNotification> registered;

std::string NameOf(int type) {
    const char* names[] = {"Arrow", "Gun",      "Rifle", "Shotgun", "SniperRifle", "Ax",      "Hammer",
                           "Sword", "ChainSaw", "Spear", "Staff",   "Bazooka",     "LaserGun"};
    const char* others[] = {"Gloves", "Whip"};
    const auto place = static_cast<size_t>(type - Forging::firstWeapon);
    if (place < std::size(names)) return UIUtils::FastGetBaseTxLocalizeConfigLocalize(names[place], 0);
    const size_t other = place - std::size(names);
    return other < std::size(others) ? Utils::GetTranslationSafely(others[other]) : "";
}

}  // namespace

NewForgingNotification::NewForgingNotification()
    : ForgePanel({"NewForging_002", "NewForging_003", "ForgingSuccess", "ForgingFail", "UI/forge", 30007}) {}

void NewForgingNotification::Awake() {
    ForgePanel::Awake();
    for (const ForgingConfigRow* row : RowsOf([](int type) { return type < Forging::potion; })) {
        if (std::ranges::count(types, row->WeaponType) == 0) types.push_back(row->WeaponType);
    }
    leftBtn->SetClick([this] { ShowPage(0); });
    rightBtn->SetClick([this] { ShowPage(1); });
    tabs.onSelect = [this](int index) { ShowType(ShownTypes().at(static_cast<size_t>(index))); };
}

void NewForgingNotification::OnShow() {
    ForgePanel::OnShow();
    ShowPage(tabPage);
}

bool NewForgingNotification::HasRoom() {
    if (ForgedWeapons::HaveRoom()) return true;
    Toast("武器栏已满");
    return false;
}

std::vector<std::string> NewForgingNotification::Ready() const {
    std::vector<std::string> names;
    for (const std::string& id : ForgedWeapons::Names()) {
        if (const auto* weapon = WeaponConfig::Instance->TryGet(id))
            names.push_back(weapon->Translate(weapon->Name_TxLocalize));
    }
    return names;
}

std::vector<int> NewForgingNotification::ShownTypes() const {
    constexpr size_t fixTypeCount = 8;
    const size_t begin = std::min(types.size(), fixTypeCount * static_cast<size_t>(tabPage));
    const size_t end = std::min(types.size(), begin + fixTypeCount);
    return {types.begin() + static_cast<std::ptrdiff_t>(begin),
            types.begin() + static_cast<std::ptrdiff_t>(end)};
}

void NewForgingNotification::ShowPage(int newPage) {
    constexpr int fixTypeCount = 8;
    tabPage = newPage;
    leftBtn->SetActive(tabPage > 0);
    rightBtn->SetActive(tabPage == 0 && std::ssize(types) > fixTypeCount);
    std::vector<Widget*> buttons;
    typeTab.Fill(ShownTypes(), [&](TypeTab& tab, int type, int) {
        tab.TypeIcon->SetSprite(Text("NewForgingNotification/forgeUITagIcon_{0}", type));
        tab.TypeNameText->text = NameOf(type);
        buttons.push_back(tab.Root()->GetComponent<Widget>());
    });
    tabs.SetButtons(buttons);
    if (!buttons.empty()) tabs.Select(0);
}

void NewForgingNotification::ShowType(int type) {
    rows = RowsOf([type](int one) { return one == type; });
    weaponItem.Fill(rows, [this](WeaponButton& item, const ForgingConfigRow* row, int index) {
        const WeaponConfigRow& weapon = *WeaponConfig::Instance->Get(row->ID);
        const bool isLocked = IsLocked(*row);
        item.WeaponIcon->SetSprite(weapon.Sprite);
        item.WeaponNameText->text = weapon.Translate(weapon.Name_TxLocalize);
        item.WeaponNameText->textColor = UIUtils::GetGameItemColor(weapon.Rarity);
        item.CanForgeText->SetActive(!isLocked);
        item.CanForgeText->text = CanBeForged(*row) ? Utils::GetTranslationSafely("CanForge") : "";
        item.Lock->SetActive(isLocked);
        item.SetClick([this, index] { OnClickWeaponBtn(index); });
    });
    OnClickWeaponBtn(0);
}

void NewForgingNotification::OnClickWeaponBtn(int index) {
    const ForgingConfigRow& row = *rows.at(static_cast<size_t>(index));
    const WeaponConfigRow& weapon = *WeaponConfig::Instance->Get(row.ID);
    for (int i = 0; i < weaponItem.Count(); i++) weaponItem[i].Select->SetActive(i == index);
    weaponIcon->SetSprite(weapon.Sprite);
    weaponNameText->text = weapon.Translate(weapon.Name_TxLocalize);
    weaponNameText->textColor = UIUtils::GetGameItemColor(weapon.Rarity);
    weaponIntroText->text = weapon.Translate(weapon.Introduce_TxLocalize);
    weaponStats->Show(weapon, nullptr);
    chargedMark->SetActive(IsAccumlateWeapon(weapon));
    Choose(row, weapon.Sprite, weaponNameText->text);
}

}  // namespace vobrk
