#pragma once
#include <cstdint>
#include <vector>

#include "engine/ui/Stepper.h"
#include "engine/ui/Tween.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The boxes that last, or those that expire. Beside the list is the chosen box, where the player says how
// many to open.
class EpitaphSpaceView : public BaseSubPanel {
public:
    enum ShowType { Limited = 1, Forever };

    struct ItemBox : Elements {
        EL(Image, icon);
        EL(Label, num);
        EL(Image, light);
        EL(Image, time);  // for boxes that expire: red in the last week, blinking on the last day
        TweenPtr flicker;
    };

    EL(Label, itemNumTxt);
    Rows<ItemBox> ItemBoxes{*this, "ItemBox"};
    EL(Label, noneNumTxtObj);

    EL(Box, haveItemPanel);
    EL(Image, itemImg);
    EL(Label, nameTxt);
    EL(Label, descTxt);
    EL(Label, limitTimeTxt);
    Stepper selectNumTxt{*this, "reduceBtn", "selectNumTxt", "addBtn"};
    EL(Button, allBtn);
    EL(Button, openBtn);

    void Show(ShowType type, bool isCollapse);

protected:
    void Awake() override;
    void OnShow() override;

private:
    struct ItemBoxData {
        int id = 0;  // 0: an empty slot
        int num = 0;
        int64_t endTime = 0;  // when the first of them expires; 0: never

        bool IsLimitedTime() const { return endTime != 0; }
        bool IsOver() const;
    };

    std::vector<ItemBoxData> LimitedBoxes() const;
    static std::vector<ItemBoxData> ForeverBoxes();
    void BuildList();
    void ShowBox(ItemBox& item, const ItemBoxData& data, int index);
    void OnBoxBtnClick(int index);
    void ShowEpitaphInfo();
    void OnOpenBtnClick();

    ShowType showType = Limited;
    bool collapseItem = false;  // boxes of a kind share a slot, whenever they expire
    std::vector<ItemBoxData> itemBoxDataList;
    int curSelectedItemIndex = 0;
};

}  // namespace vobrk
