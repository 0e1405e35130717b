#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/ui/Tween.h"
#include "game/core/AudioClipManager.h"
#include "game/panels/games/LotteryGame.h"

namespace vobrk {

// A pointer turns over a wheel of prizes.
class ActivityLuckTurnTable_Pan : public LotteryGame {
public:
    EL(Image, insidePointer);

protected:
    // Turns once around and then on to the prize. The angle gets smaller clockwise.
    void Turn(int stop) override {
        const float begin = Angle(), way = 360 + Normalized(begin + sector * static_cast<float>(stop));
        turn = Run([this, begin, way](float share) { Point(begin - way * share); });
    }
    void PointTo(int stop) override {
        if (turn) turn->Kill();
        Point(-sector * static_cast<float>(stop));
    }
    int MostScore(const WeeklyRollConfigRow& wheel) const override { return wheel.Score.at(4); }
    void AfterTurn() override {
        for (int i = 0; i < std::ssize(info.boxStatus); i++) {
            if (info.boxStatus[static_cast<size_t>(i)] != 1) continue;
            C2S_WeeklyRequestLotteryBoxData request;
            request.index = i;
            Send(request);
        }
    }

private:
    static constexpr float sector = 30;

    float Angle() const { return insidePointer.Object()->localRotation; }
    static float Normalized(float angle) {
        const float rest = std::fmod(angle, 360.0f);
        return rest < 0 ? rest + 360 : rest;
    }
    void Point(float angle) {
        insidePointer.Object()->localRotation = angle;
        const int under = static_cast<int>(std::lround(Normalized(-angle) / sector)) % awardItem.Count();
        if (under == lit) return;
        lit = under;
        for (int i = 0; i < awardItem.Count(); i++) awardItem[i].SetSelectBoxShow(i == lit);
        if (turn && turn->IsPlaying()) AudioClipManager::PlayEffectSound("UI/highlightFousOn");
    }

    int lit = -1;
    TweenPtr turn;
};

static const Kinds<Component>::Of<ActivityLuckTurnTable_Pan> registered;

}  // namespace vobrk
