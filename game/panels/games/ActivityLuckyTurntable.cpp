#include "engine/base/Kinds.h"
#include "engine/world/World.h"
#include "game/core/AudioClipManager.h"
#include "game/panels/games/LotteryGame.h"

namespace vobrk {

// A light runs around a ring of prizes. Until the first draw it moves slowly by itself.
class ActivityLuckyTurntable : public LotteryGame {
protected:
    void Update() override {
        constexpr float pace = 1.0f / 3;  // seconds for a step
        if (hasDrawn) return;
        strolled += World::Time().delta;
        if (strolled < pace) return;
        strolled -= pace;
        Light((lit + 1) % awardItem.Count());
    }

    void Turn(int stop) override {
        hasDrawn = true;
        const int all = awardItem.Count(), begin = lit, steps = all + (stop - begin + all) % all;
        run = Run([this, all, begin, steps](float share) {
            const int next = (begin + static_cast<int>(share * static_cast<float>(steps))) % all;
            if (next == lit) return;
            Light(next);
            AudioClipManager::PlayEffectSound("UI/highlightFousOn");
        });
    }
    void PointTo(int stop) override {
        if (run) run->Kill();
        hasDrawn = true;
        Light(stop);
    }
    int MostScore(const WeeklyRollConfigRow& wheel) const override { return wheel.Score.back(); }

private:
    void Light(int place) {
        lit = place;
        for (int i = 0; i < awardItem.Count(); i++) awardItem[i].SetSelectBoxShow(i == place);
    }

    int lit = 0;
    float strolled = 0;
    bool hasDrawn = false;
    TweenPtr run;
};

static const Kinds<Component>::Of<ActivityLuckyTurntable> registered;

}  // namespace vobrk
