#pragma once
#include <string>
#include <vector>

#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Stepper.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

struct NewTreasureConfigRow;

// Opens several boxes of one kind. For each box the player chooses one of the things in it.
class OpenChooseRewardNotification : public BaseUIPanel {
public:
    void ShowWithParams(int chooseGiftID, int chooseGiftNum);

    struct ChooseItem : Elements {
        EL(Image, chooseImg);
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
        EL(Label, nameText);
        EL(Box, chooseNode);
        EL(InputField, countField);
        Stepper count{*this, "minusBtn", "countField", "plusBtn"};
    };
    EL(Image, bGRtf);
    EL(Label, tipsText);
    EL(Button, closeBtn);
    EL(Button, sureBtn);
    EL(Label, totalText);
    EL(ScrollRect, scrollView);
    Rows<ChooseItem> chooseItem{*this, "chooseItem"};

protected:
    void Awake() override;

private:
    int Total() const;
    std::string NameOf(size_t index, const std::string& config) const;
    void FitTo(int count);
    void ShowItem(ChooseItem& item, size_t index);
    void ShowChoice();
    void OnClick(size_t index);
    void OnSureBtnClick();

    const NewTreasureConfigRow* box = nullptr;
    int curGiftCount = 0;     // how many things can be chosen
    std::vector<int> chosen;  // how many of each
};

}  // namespace vobrk
