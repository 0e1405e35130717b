#include "game/ui/BaseFullViewNotification.h"

#include "engine/view/SpriteAtlas.h"

namespace vobrk {

namespace {
constexpr const char* lightTag = "CommonUI/UIremake_normalLeftTag_1_1";
constexpr const char* darkTag = "CommonUI/UIremake_normalLeftTag_2_1";
constexpr Color lightName{1, 1, 1, 1}, darkName{175 / 255.0f, 141 / 255.0f, 121 / 255.0f, 1};
}  // namespace

void BaseFullViewNotification::Awake() {
    BaseUIPanel::Awake();
    firstTabs.showTab = [this](int index, bool selected) {
        TabItem& tab = firstTabItemList[index];
        const TabItemData& data = tab.tabData;
        bool hasOwn = !data.DarkBgPath.empty() && !data.LightBgPath.empty();
        const std::string& own = selected ? data.LightBgPath : data.DarkBgPath;
        tab.Button().SetSprite(hasOwn ? own : selected ? lightTag : darkTag);
        tab.nameText->textColor = selected ? lightName : darkName;
    };
    secondTabs.showTab = [this](int index, bool selected) {
        TabItem& tab = secondTabItemList[index];
        tab.Button().SetSprite(
            SpriteAtlas::Find(selected ? tab.tabData.LightBgPath : tab.tabData.DarkBgPath));
    };
    SetData();
    leftObj->SetActive(isShowFirstList);
    secondBtnList->SetActive(isShowSecondList);
    downTipObj->SetActive(isShowDownTips);
    topTipObj->SetActive(isShowTopTips);
    closeBtn->SetClick([this] { OnCloseBtnClick(); });
}

void BaseFullViewNotification::CreateFirtTabItem(const std::vector<FirstTabItemData>& dataList) {
    Fill(firstTabItemList, firstTabs, dataList);
}

void BaseFullViewNotification::CreateSecondTabItem(const std::vector<SecondTabItemData>& dataList) {
    Fill(secondTabItemList, secondTabs, dataList);
}

void BaseFullViewNotification::Fill(Rows<TabItem>& items, Tabs& tabs,
                                    const std::vector<TabItemData>& dataList) {
    std::vector<Widget*> buttons;
    items.Fill(dataList, [&](TabItem& item, const TabItemData& data, int) {
        item.tabData = data;
        if (!data.Name.empty()) item.nameText->text = data.Name;
        buttons.push_back(&item.Button());
    });
    tabs.SetButtons(buttons);
    tabs.ShowSelected(tabs.Selected());
}

}  // namespace vobrk
