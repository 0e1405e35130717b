#include "game/panels/forge/NewForgingPotionNotification.h"

#include "game/account/UserDataManager.h"
#include "game/config/Forging.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"
#include "game/ui/Toast.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {
const PanelClass<NewForgingPotionNotification> registered;
}

NewForgingPotionNotification::NewForgingPotionNotification()
    : ForgePanel(
          {"缺少配方", "NewForging_003", "RefiningSuccess", "RefiningFailed", "UI/medicament", 30008}) {}

void NewForgingPotionNotification::OnShow() {
    ForgePanel::OnShow();
    BottleRows = RowsOf([](int type) { return type == Forging::potion; });
    potionItem.Fill(BottleRows, [this](PotionItem& item, const ForgingConfigRow* row, int index) {
        const BottleConfigRow& bottle = *BottleConfig::Instance->Get(row->ID);
        const bool isLocked = IsLocked(*row);
        item.icon->SetSprite(bottle.Sprite);
        item.name->text = bottle.Translate(bottle.Name_TxLocalize);
        item.name->textColor = UIUtils::GetGameItemColor(bottle.Rarity);
        item.isrefin->SetActive(!isLocked);
        item.isrefin->text = CanBeForged(*row) ? Utils::GetTranslationSafely("CanRefining") : "";
        item.Lock->SetActive(isLocked);
        item.SetClick([this, index] { OnClickPotionBtn(index); });
    });
    if (!BottleRows.empty()) OnClickPotionBtn(0);
}

// Only a few potions can be taken into a run. A player who paid for more would lose them.
bool NewForgingPotionNotification::HasRoom() {
    if (UserDataManager::Instance()->forgingBottleList.size() < Forging::mostPotions) return true;
    Toast("已经超过使用上限");
    return false;
}

std::vector<std::string> NewForgingPotionNotification::Ready() const {
    std::vector<std::string> names;
    for (const std::string& id : UserDataManager::Instance()->forgingBottleList) {
        if (const auto* bottle = BottleConfig::Instance->TryGet(id))
            names.push_back(bottle->Translate(bottle->Name_TxLocalize));
    }
    return names;
}

void NewForgingPotionNotification::OnClickPotionBtn(int index) {
    const ForgingConfigRow& row = *BottleRows.at(static_cast<size_t>(index));
    const BottleConfigRow& bottle = *BottleConfig::Instance->Get(row.ID);
    for (int i = 0; i < potionItem.Count(); i++) potionItem[i].light->SetActive(i == index);
    potionIcon->SetSprite(bottle.Sprite);
    potionNameText->text = bottle.Translate(bottle.Name_TxLocalize);
    potionNameText->textColor = UIUtils::GetGameItemColor(bottle.Rarity);
    explan->text =
        Utils::GetTranslationSafely("PotionEffect") + bottle.Translate(bottle.Introduce_TxLocalize);
    Choose(row, bottle.Sprite, potionNameText->text);
}

}  // namespace vobrk
