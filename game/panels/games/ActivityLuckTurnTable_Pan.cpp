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
    // It speeds up for two turns, then runs out for two more and on to the prize.
    void Turn(int stop) override {
        constexpr float speeding = 3;
        const float begin = Angle();
        turn = Tween::Sequence(this);
        TweenPtr faster = Tween::Share(this, speeding, [this, begin](float share) {
            Point(begin - fastest * speeding * (share * share - share * share * share / 3));
        });
        faster->SetEase(Ease::Linear);
        turn->Append(faster);
        const float from = begin - fastest * speeding * 2 / 3;
        const float way = WayTo(stop, from);
        TweenPtr slower = Tween::Share(this, way / (fastest / 3),
                                       [this, from, way](float share) { Point(from - way * share); });
        slower->SetEase(Ease::OutCubic);
        turn->Append(slower);
        turn->OnComplete([this] { EndTurn(); });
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
    static constexpr float fastest = 360;  // degrees per second; clockwise lowers the angle
    static constexpr float sector = 30;

    float Angle() const { return insidePointer.Object()->localRotation; }
    static float Normalized(float angle) {
        const float rest = std::fmod(angle, 360.0f);
        return rest < 0 ? rest + 360 : rest;
    }
    // Clockwise, with two whole turns before.
    static float WayTo(int stop, float from) {
        return 720 + Normalized(from + sector * static_cast<float>(stop));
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
