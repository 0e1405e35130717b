#include "engine/base/Kinds.h"
#include "engine/ui/Tween.h"
#include "engine/world/World.h"
#include "game/core/AudioClipManager.h"
#include "game/panels/games/LotteryGame.h"

namespace vobrk {

// A light runs around a ring of prizes.
class ActivityLuckyTurntable : public LotteryGame {
protected:
    void OnShow() override {
        LotteryGame::OnShow();
        if (!hasDrawn) Run();
    }
    void OnHide() override {
        LotteryGame::OnHide();
        isRunning = false;
    }
    void Update() override {
        if (!isRunning) return;
        untilStep -= World::Time().delta;
        if (untilStep > 0) return;
        untilStep = 1 / speed;
        Light((lit + 1) % awardItem.Count());
        if (hasDrawn) AudioClipManager::PlayEffectSound("UI/highlightFousOn");
        if (!canStop || lit != info.stopIndex) return;
        isRunning = false;
        EndTurn();
    }

    void Turn(int) override {
        if (!isRunning) Run();
        hasDrawn = true;
        canStop = false;
        ramp = Tween::Sequence(this);
        ramp->Append(SpeedTo(20, 2));
        ramp->Append(SpeedTo(2.5f, 3));
        ramp->OnComplete([this] { canStop = true; });
    }
    void PointTo(int stop) override {
        if (ramp) ramp->Kill();
        isRunning = false;
        hasDrawn = true;
        Light(stop);
    }
    int MostScore(const WeeklyRollConfigRow& wheel) const override { return wheel.Score.back(); }

private:
    void Run() {
        speed = 3;
        isRunning = true;
    }
    TweenPtr SpeedTo(float wanted, float seconds) {
        TweenPtr change = Tween::To<float>(
            this, [this] { return speed; }, [this](float now) { speed = now; }, wanted, seconds);
        change->SetEase(Ease::OutQuad);
        return change;
    }
    void Light(int place) {
        lit = place;
        for (int i = 0; i < awardItem.Count(); i++) awardItem[i].SetSelectBoxShow(i == place);
    }

    int lit = 0;
    float speed = 3;  // steps per second
    float untilStep = 0;
    bool isRunning = false, canStop = false;
    bool hasDrawn = false;  // until then the light runs by itself
    TweenPtr ramp;
};

static const Kinds<Component>::Of<ActivityLuckyTurntable> registered;

}  // namespace vobrk
