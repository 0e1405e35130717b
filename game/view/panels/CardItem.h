#pragma once
#include <string>

#include "game/ui/goods/WeaponStats.h"

namespace vobrk {

class IEquipmentManager;
struct CardConfigRow;
struct SelectRewardItemData;
struct WeaponConfigRow;

// One of the rewards to choose from. Its back is all that is seen of a hidden one, until it is taken.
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

    // A card tells what it goes with in the pack, which has to last as long as the card is shown.
    void ShowReward(const SelectRewardItemData& reward, const IEquipmentManager& pack);
    // What it can do beside the weapon that would make room for it.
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
