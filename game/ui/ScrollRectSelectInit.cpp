#include "game/ui/ScrollRectSelectInit.h"

#include <algorithm>

#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

const PanelClass<ScrollRectSelectInit> registered;

std::string Lower(std::string text) {
    for (char& letter : text) {
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    }
    return text;
}

}  // namespace

void ScrollRectSelectInit::Awake() {
    BaseUIPanel::Awake();
    filterFunc = [](const std::string& data, const std::string& text) {
        return Lower(data).find(text) != data.npos;
    };
    filterBtn->AddClick([this] { OnFilterBtnClick(); });
    confirmBtn->AddClick([this] { OnConfirmBtnClick(); });
    cancelBtn->AddClick([this] {
        if (onCancelAction) onCancelAction(selectList);
    });
}

void ScrollRectSelectInit::OnShow() {
    BaseUIPanel::OnShow();
    filterInputFilter->SetText("");
    scrollRect->SetNormalizedPosition({0, 1});
}

void ScrollRectSelectInit::Refresh() {
    selectList.clear();
    itemObj.Fill(dataArray, [this](Item& item, const std::string& data, int index) {
        item.label->text = data;
        if (itemInit) itemInit(item, data, index);
        item.selectImage->SetActive(false);
        item.SetClick([this, index] { OnItemClick(index); });
    });
}

void ScrollRectSelectInit::SetSelectArray(const Choice& indexes) {
    for (int index : indexes) {
        if (index >= 0 && index < itemObj.Count()) OnItemClick(index);
    }
}

void ScrollRectSelectInit::OnItemClick(int index) {
    if (std::find(selectList.begin(), selectList.end(), index) != selectList.end()) return Drop(index);
    if (shouldSelectMaxNum && !selectList.empty() && static_cast<int>(selectList.size()) >= maxSelectNum)
        Drop(selectList.front());
    selectList.push_back(index);
    itemObj[index].selectImage->SetActive(true);
}

void ScrollRectSelectInit::Drop(int index) {
    std::erase(selectList, index);
    itemObj[index].selectImage->SetActive(false);
}

void ScrollRectSelectInit::OnConfirmBtnClick() {
    int wanted = std::min(maxSelectNum, itemObj.Count());
    bool isComplete = !shouldSelectMaxNum || static_cast<int>(selectList.size()) == wanted;
    auto& action = isComplete ? onConfirmOKAction : onConfirmNoOkAction;
    if (action) action(selectList);
}

void ScrollRectSelectInit::OnFilterBtnClick() {
    std::string text = Lower(filterInputFilter->text);
    for (int i = 0; i < itemObj.Count(); i++)
        itemObj[i].SetActive(text.empty() || filterFunc(dataArray[i], text));
}

}  // namespace vobrk
