#pragma once
#include <string>
#include <vector>

#include "engine/ui/ScrollRect.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

struct TabItemData {
    int Index = 0;
    std::string DarkBgPath, LightBgPath;  // sprites of a tab that isn't chosen, and of the one that is
    std::string Name;                     // empty: the template's stays
};
using FirstTabItemData = TabItemData;
using SecondTabItemData = TabItemData;

// Base of the panels that fill the screen: a bar with title and close button, a column of
// tabs on the left, and below a strip of second tabs beside a line of tips. What the panel
// itself shows lies in rightObj.
class BaseFullViewNotification : public BaseUIPanel {
public:
    static constexpr const char* Frame = "^^FullViewFrame.prefab";

    struct TabItem : Elements {
        EL(Label, nameText);
        EL(Image, redImg);
        TabItemData tabData;
        Widget& Button() { return *Root()->GetComponent<Widget>(); }
    };

protected:
    Element<Widget> BgImg{*this, "Background"};
    Element<Widget> topObj{*this, "Top"};
    Element<Label> titleText{*this, "Title"};
    Element<Button> closeBtn{*this, "CloseBtn"};
    Element<Widget> leftObj{*this, "Left"};
    Element<Widget> rightObj{*this, "Right"};
    Element<Widget> topTipObj{*this, "TopTips"};
    Element<Widget> downTipObj{*this, "DownTips"};
    Element<Label> downTipText{*this, "DownTips/Text"};
    Element<Widget> secondBtnList{*this, "SecondBtnList"};
    Rows<TabItem> firstTabItemList{*this, "FirstBtn"};
    Rows<TabItem> secondTabItemList{*this, "SecondBtn"};

    bool isShowFirstList = false, isShowSecondList = false, isShowDownTips = false, isShowTopTips = false;

    void Awake() override;

    // Sets the title, the tips and which parts of the frame show. Called while the panel wakes.
    virtual void SetData() {}
    virtual void OnCloseBtnClick() { Hide(); }

    // A click marks its tab as the chosen one; onSelect does the rest.
    Tabs firstTabs, secondTabs;
    void CreateFirtTabItem(const std::vector<FirstTabItemData>& dataList);
    void CreateSecondTabItem(const std::vector<SecondTabItemData>& dataList);
    void UpdateFirstTabBtnState(int index) { firstTabs.ShowSelected(index); }
    void UpdateSecondTabBtnState(int index) { secondTabs.ShowSelected(index); }

private:
    static void Fill(Rows<TabItem>& items, Tabs& tabs, const std::vector<TabItemData>& dataList);
};

}  // namespace vobrk
