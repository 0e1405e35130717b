#include <span>

#include "engine/ui/ScrollRect.h"
#include "game/account/FlipPages.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

// The main prizes of all pages of the flip cards, ten at a time.
class ActivityFlipCardRewardDetail : public BaseUIPanel {
public:
    struct MapBoxItem : Elements {
        EL(Label, levelText);
        RewardRow goodsItem{*this, "goodsItem"};
        EL(Label, tips);
    };
    EL(Button, closeBtn);
    EL(ScrollRect, mapBoxScrollView);
    Rows<MapBoxItem> mapBoxItem{*this, "mapBoxItem"};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        OnReply<S2C_ActivityFlipCardInfo>([this](const S2C_ActivityFlipCardInfo&) { ShowPrizes(); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        ShowPrizes();
    }

private:
    void ShowPrizes() {
        constexpr int most = 10;
        const FlipPages pages;
        const int first = std::clamp(pages.current, 0, std::max(0, pages.Count() - most));
        const int last = std::min(pages.Count(), first + most);
        const std::span shown(pages.all.begin() + first, pages.all.begin() + last);
        mapBoxItem.Fill(shown, [&](MapBoxItem& item, const FlipPages::Page* page, int index) {
            const int place = first + index;
            item.levelText->text = Utils::FormatTerm("第{0}页", place + 1);
            item.tips->SetActive(place == pages.current);
            item.goodsItem.Show(RewardsOf(page->AllRewardType, page->AllRewardConfig, page->AllRewardNum),
                                place < pages.current ? RewardState::Taken : RewardState::Short);
        });
        if (pages.current > first)
            Utils::ScrollToItem(*mapBoxScrollView, std::min(pages.current, last - 1) - first, 0.5f);
    }
};

static const PanelClass<ActivityFlipCardRewardDetail> registered;

}  // namespace vobrk
