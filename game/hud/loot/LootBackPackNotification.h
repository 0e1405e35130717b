#pragma once
#include <map>

#include "game/hud/loot/LootSlot.h"
#include "game/level/triggers/LootTrigger.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

class PropertyHolder;

// The trophies of a run in the player's two packs, and the contents of the box that the player has opened,
// which come to light one after the other. A press or a drag moves things. The panel only asks for that: the
// simulation does it, and the panel shows the result.
class LootBackPackNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Box, packs);
    EL(Image, packArea);
    EL(Image, safeArea);
    EL(Image, boxArea);
    Rows<LootSlot> backpackItem{*this, "backpackItem"}, safepackItem{*this, "safepackItem"},
        lootItem{*this, "lootItem"};
    EL(Label, backpackCountText);
    EL(Label, safeCountText);
    EL(Label, lootCountText);
    EL(Label, hintText);
    EL(Button, takeAllBtn);

    void Show() override;                          // the packs alone
    void ShowWithParams(const std::string& data);  // "3_BOX" for the first time, "2_BOX" later

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;
    void Update() override;

private:
    enum Where { Nowhere, BoxSlot, BoxArea, PackSlot, PackArea, SafeSlot, SafeArea };
    struct Place {
        Where where = Nowhere;
        int index = 0;
    };

    LootTrigger::LootList* BoxList() const;  // none: no box is open
    void ShowPacks();
    void ShowBox();
    void Searched();
    int NextCovered() const;  // of the box; -1: all has come to light
    bool IsFilled(Place place) const;

    Place At(Vector2 finger);
    LootSlot::Moves MovesFrom(Where where, int index);
    void Drop(Place from, Place to);
    void DropFromPack(int index, Place to);
    void DropFromBox(int index, Place to);
    void DropFromSafe(int index, Place to);

    Ref<PropertyHolder> holder;
    int box = 0;                     // 0: none
    std::map<int, int> searchedDic;  // how much of each box has come to light, until all has
    double searchedAt = 0;           // when the next thing does
    std::string heardEvent;
};

}  // namespace vobrk
