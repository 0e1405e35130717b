#pragma once
#include <string>

#include "game/ui/goods/WeaponStats.h"

namespace vobrk {

class IEquipmentManager;
struct CardConfigRow;
struct SelectRewardItemData;
struct WeaponConfigRow;

// One of the rewards to choose from. A hidden reward shows only its back until it is taken.
struct CardItem : Elements {
    struct Combo : Elements {
        EL(Image, Icon);
    };
    EL(Button, itemBtn);
    EL(Box, card);
    EL(Image, cardBgImage);
    EL(Image, cardImage);
    EL(Label, rarityText);
    EL(Label, nameText);
    EL(Label, introduceText);
    Group<WeaponStats> weaponStats{*this, "weaponStats"};
    EL(Image, accumlateImageObj);
    Rows<Combo> combo{*this, "combo"};
    EL(Image, heightLightImageObj);
    EL(Image, selectImageObj);
    EL(Image, lightObj);
    EL(Image, confirmObj);

    // A card also shows with which cards of the pack it combines. The pack must exist as long as the card is
    // shown.
    void ShowReward(const SelectRewardItemData& reward, const IEquipmentManager& pack);
    // Compares a weapon with the one that it would replace.
    void RefreshWeaponItem(const std::string& replaced);

    void SetPreview(bool isOn);
    void SetTaken(bool isTaken);
    void Reset();

private:
    void Hide(const SelectRewardItemData& reward);
    void ShowCombos(const CardConfigRow* row, const IEquipmentManager& pack);

    const WeaponConfigRow* weaponRow = nullptr;
};

}  // namespace vobrk
