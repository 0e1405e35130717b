#pragma once
#include "game/hud/summer/FadingPage.h"
#include "game/level/shops/SlotShop.h"
#include "game/ui/goods/WeaponStats.h"

namespace vobrk {

class BaseWeapon;

// The player's summer shop: seven slots, and more about the one that was tapped.
class SummerSlots : public FadingPage {
protected:
    void Awake() override;
    void OnShow() override;
    void Update() override;

private:
    struct DDSItem : Elements {
        EL(Button, btn);  // the card that moves, with all that lies in it
        EL(Box, hideGroup);
        EL(Image, icon);
        EL(Label, nameText);
        EL(Box, priceGroup);
        EL(Label, priceText);
        EL(Box, showGroup);
        EL(Button, buyBtn);
        EL(Button, lockBtn);
        EL(Image, lockObj);

        void Show(const DDSSlotData& slot, int place);
        void ShowLock(const DDSSlotData& slot);
        void Open(bool isOpen);

    private:
        void SetOpenness(float share);
        float openness = 0;
        TweenPtr turn;
    };
    struct Detail : Elements {
        EL(Label, detailNameText);
        EL(Label, detailIntroduceText);
        EL(Label, detailTypeText);
        Group<WeaponStats> weaponContent{*this, "weaponContent"};
        EL(Image, accumulateWeaponObj);
        EL(Button, detailCloseBtn);
    };
    EL(Image, lightImage);
    Rows<DDSItem> ddsItem{*this, "ddsItem"};
    EL(Button, refreshBtn);
    EL(Label, refreshCostText);
    EL(Label, refreshTips);
    Group<Detail> detailGroup{*this, "detailGroup"};

    static void Do(SlotShop::Action action, int place);
    static const SlotShop::Slots& Slots();
    bool IsBusy() const;
    void BeBusyFor(float seconds);

    void OnRefresh(bool isDone);
    void OnSlotStatusChange(int place, int before);
    void OnWeaponChange(BaseWeapon*);
    void Press(int place);
    void Buy(int place);
    void Lock(int place);
    void Select(int place);  // -1: none
    void ShowDetail();

    void DropAndComeIn(int place, Vector2 way);
    void ComeIn(int place, float delay);

    int selectIndex = -1;
    double busyUntil = 0;
};

}  // namespace vobrk
