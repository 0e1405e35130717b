#include "game/view/panels/CardItem.h"

#include "game/battle/drops/Items.h"
#include "game/config/ConfigHelper.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/RewardChoice.h"
#include "game/ui/UIColors.h"
#include "game/view/panels/CardTips.h"
#include "game/view/panels/GameItems.h"

namespace vobrk {

namespace {

const WeaponConfigRow* WeaponOf(const std::string& config) {
    return WeaponConfig::Instance->TryGet(config.substr(0, config.find('^')));
}

}  // namespace

void CardItem::ShowReward(const SelectRewardItemData& reward, const IEquipmentManager& pack) {
    UIUtils::SetGameUIItem(reward.type, reward.config,
                           {.btn = itemBtn.Get(),
                            .itemImage = cardImage.Get(),
                            .rarityImage = cardBgImage.Get(),
                            .nameText = nameText.Get(),
                            .introduceText = introduceText.Get(),
                            .rarityText = rarityText.Get(),
                            .raritySpritePath = "Panels/card_"});
    const bool isHidden = reward.canSeeType != 0;
    weaponRow = reward.type == static_cast<int>(ItemType::Weapon) ? WeaponOf(reward.config) : nullptr;
    introduceText->SetActive(!weaponRow || isHidden);
    weaponStats->SetActive(weaponRow && !isHidden);
    accumlateImageObj->SetActive(weaponRow && !isHidden && IsAccumlateWeapon(*weaponRow));
    if (isHidden) Hide(reward);
    const bool isCard = reward.type == static_cast<int>(ItemType::Card) && !isHidden;
    ShowCombos(isCard ? CardConfig::Instance->TryGet(reward.config) : nullptr, pack);
}

void CardItem::Hide(const SelectRewardItemData& reward) {
    cardBgImage->SetSprite("Panels/card_0");
    cardImage->SetSprite("Signs/help");
    rarityText->text = "?";
    const std::string unknown = Utils::GetTranslationSafely("未知");
    nameText->text = introduceText->text = unknown;
    UIUtils::SetTipsBtn(*itemBtn, [unknown] { return UIUtils::Tip{unknown, unknown}; });
    if (reward.canSeeType != 1) return;
    nameText->text = Utils::FormatTerm("未知奖励", UIUtils::GetGameItemTypeName(reward.type, reward.config));
    if (reward.type == static_cast<int>(ItemType::Gold))
        introduceText->text = Utils::GetTranslationSafely("未知数量");
}

void CardItem::ShowCombos(const CardConfigRow* row, const IEquipmentManager& pack) {
    std::vector<const CardComboConfigRow*> combos;
    if (row) {
        const CardConfigRow* owner = ConfigHelper::IsExtraCard(row->ID);
        combos = ConfigHelper::GetCardComboRowList(owner ? owner->ID : row->ID);
    }
    auto suitability = [&](auto* one) { return CardTipsPanel::Suitability(*one, row, pack); };
    std::ranges::stable_sort(combos, std::greater(), suitability);
    combo.Fill(combos, [&](Combo& icon, const CardComboConfigRow* one, int) {
        icon.Icon->SetSprite(one->IconSpritePath);
        suitability(one) >= CardTipsPanel::Complete ? Utils::SetUINormal(*icon.Root())
                                                    : Utils::SetUIGrey(*icon.Root());
        icon.SetClick([&icon, &pack, one, row] {
            CardTipsNotification::ShowCombo(*icon.Icon, *one, row, pack, TipsPosition::Up, TipsAlign::Left);
        });
    });
}

void CardItem::RefreshWeaponItem(const std::string& replaced) {
    if (weaponRow) weaponStats->Show(*weaponRow, WeaponOf(replaced));
}

// --- The choice

void CardItem::SetPreview(bool isOn) {
    for (Widget* part : {static_cast<Widget*>(heightLightImageObj.Get()),
                         static_cast<Widget*>(lightObj.Get()), static_cast<Widget*>(confirmObj.Get())}) {
        part->SetActive(isOn);
    }
    card->Owner()->localScale = isOn ? Vector2{1.08f, 1.08f} : Vector2{1, 1};
}

void CardItem::SetTaken(bool isTaken) {
    SetPreview(isTaken);
    confirmObj->SetActive(false);
    selectImageObj->SetActive(isTaken);
    card->alpha = isTaken ? 1 : 0.4f;
}

void CardItem::Reset() {
    SetPreview(false);
    selectImageObj->SetActive(false);
    card->alpha = 1;
}

}  // namespace vobrk
