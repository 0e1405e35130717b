#include "game/hud/results/RunBar.h"

#include "engine/ui/Animate.h"

namespace vobrk {

// Marks lie in a box that is as long as the bar.
void RunBar::PutAt(Widget& widget, int level) const {
    widget.anchoredPosition.x =
        progress->Size().x * static_cast<float>(level) / static_cast<float>(way.End());
}

void RunBar::Show(const RunWay& shown, bool isLost, Widget& levelText) {
    way = shown;
    SetActive(!way.marks.empty());
    levelText.SetActive(!way.marks.empty());
    if (way.marks.empty()) return;
    progress->maxValue = static_cast<float>(way.End());
    mark.Fill(way.marks, [this](Mark& item, const RunWay::Mark& data, int) {
        PutAt(*item.Root()->GetComponent<Widget>(), data.at);
        item.text->text = data.text;
        item.head->SetActive(!data.icon.empty());
        if (!data.icon.empty()) item.head->SetSprite(data.icon);
    });
    failImg->SetActive(false);
    TweenPtr run = Tween::Share(&*progress, 2, [this, &levelText](float share) {
        progress->SetValue(static_cast<float>(way.curLevel) * share);
        levelText.text = way.LevelText(static_cast<int>(progress->Value()));
        OnLevelChangeShow();
    });
    run->SetDelay(1);
    if (!isLost) return;
    run->OnComplete([this] {
        PutAt(*failImg, way.curLevel);
        failImg->SetActive(true);
        Animate::Pop(*failImg.Object(), 0.4f);
    });
}

void RunBar::OnLevelChangeShow() {
    for (int i = 0; i < mark.Count(); i++) {
        const bool isReached = progress->Value() >= static_cast<float>(way.marks[static_cast<size_t>(i)].at);
        mark[i].point->SetSprite(isReached ? "CountUI/rewardsLine_newPoint_2"
                                           : "CountUI/rewardsLine_newPoint_1");
        mark[i].head->alpha = isReached ? 1 : 0.4f;
    }
}

}  // namespace vobrk
