#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Tween.h"
#include "game/panels/games/ActivityGamePlay.h"
#include "game/panels/games/ScoreBar.h"

namespace vobrk {

// The common base of the two wheels: buttons for one draw and for several, a score, and a switch that skips
// the animation. Each wheel turns in its own way.
class LotteryGame : public ActivityGamePlay {
public:
    EL(Button, drawOneBtn);
    EL(Button, drawTenBtn);
    EL(Image, oneCostIconImg);
    EL(Image, tenCostIconImg);
    EL(Label, oneCostIconTxt);
    EL(Label, tenCostIconTxt);
    EL(Label, oneTimeTxt);
    EL(Label, tenTimeTxt);
    Group<ScoreBar> segmentedMileageProgressBar{*this, "SegmentedMileageProgressBar"};
    EL(Toggle, skipTog);
    EL(Label, totalScoreTxt);
    Numbered<AwardItem> awardItem{*this, "awardItem", 12};

protected:
    void Awake() override;
    void OnHide() override;

    virtual void Turn(int stop) = 0;     // by Run
    virtual void PointTo(int stop) = 0;  // at once, and stops the turning
    virtual int MostScore(const WeeklyRollConfigRow& wheel) const = 0;
    virtual void AfterTurn() {}
    // Calls `move` for two seconds with the share of the way that is done, then ends the turn. The wheel
    // speeds up quickly, then slows down little by little.
    TweenPtr Run(std::function<void(float share)> move);

    S2C_WeeklyLuckyTurntableInfo info;

private:
    void EndTurn();
    void ShowWheel();
    void ShowScore();
    void Draw(int button);
    void OnInfo(const S2C_WeeklyLuckyTurntableInfo& reply);

    const WeeklyRollConfigRow* wheel = nullptr;
    bool isTurning = false;
    Awaited draw;
};

}  // namespace vobrk
