#pragma once
#include <deque>
#include <vector>

#include "engine/ui/ScrollRect.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

// Shows what the player has just received, one thing after another. Things that come meanwhile are shown
// after the panel is closed. UIUtils::NewOpenBox opens it.
class NewOpenGetItemsNotification : public BaseUIPanel {
public:
    using Row = OpenTreasureItemConfig::Row;
    struct InternalItem : Elements {
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
        EL(Label, nameTxt);
    };
    EL(Image, bGRtf);
    EL(ScrollRect, scrollView);
    Rows<InternalItem> internalItem{*this, "internalItem"};
    EL(Button, closeBtn);  // shows everything at once; closes when everything is shown

    void ShowWithParams(const std::vector<Row>& rows);

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    void Update() override;
    void UpdateView(const std::vector<Row>& rows);
    void SpawnObjects();
    void SpawnAllItems();
    void Spawn(int index, float seconds);
    void SetHeight(float height, float seconds);
    void ScrollToEnd();
    void OnCloseBtnClick();
    void OnHidden();

    std::deque<std::vector<Row>> rewardQueue;
    bool isShowPanel = false;
    int shownCount = 0;
    int32_t nextItemTimer = -1;  // -1: everything is shown
};

}  // namespace vobrk
