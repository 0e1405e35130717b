#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// A dialog with a list to choose from. It stays open until its caller hides it.
//     list.dataArray = names;
//     list.onConfirmOKAction = [](auto& chosen) { … };
//     list.Refresh();
class ScrollRectSelectInit : public BaseUIPanel {
public:
    struct Item : Elements {
        Element<Label> label{*this, "Label"};
        Element<Image> selectImage{*this, "SelectImage"};
    };
    using Choice = std::vector<int>;  // indexes in the order of choosing

    EL(Label, titleText);
    EL(ScrollRect, scrollRect);
    Rows<Item> itemObj{*this, "Item"};
    EL(InputField, filterInputFilter);
    EL(Button, filterBtn);
    EL(Button, confirmBtn);
    EL(Button, cancelBtn);

    std::vector<std::string> dataArray;
    std::function<void(Item&, const std::string& data, int index)> itemInit;  // none: the label shows it
    std::function<bool(const std::string& data, const std::string& lowerText)> filterFunc;

    bool shouldSelectMaxNum = true;  // a choice of fewer isn't complete
    int maxSelectNum = 1;            // choosing one more drops the oldest
    std::function<void(const Choice&)> onConfirmOKAction, onConfirmNoOkAction, onCancelAction;

    void Refresh();  // also forgets what was chosen
    void SetSelectArray(const Choice& indexes);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void OnItemClick(int index);
    void OnConfirmBtnClick();
    void OnFilterBtnClick();
    void Drop(int index);

    Choice selectList;
};

}  // namespace vobrk
