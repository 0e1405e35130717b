#pragma once
#include <functional>
#include <map>
#include <optional>

#include "game/abilities/skills/SelfMovingSkill.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

enum class MapLogicPositionPower;

// The values of SkillConfig.MoveType. Without a target, the first two go where the user walks, and Follow
// ends at once.
namespace MoveType {
enum { AsFarAsTarget, Ahead, AlongMove, Follow, FixedPlace, Jump };
}

// Dashes somewhere, follows the target or jumps to another place. It may hurt everybody on the way.
class MoveSkill : public SelfMovingSkill {
public:
    ~MoveSkill() override;

    void UseSkill(int holderIndex) override;
    void Stop(int holderIndex) override;
    void SetWarningSprite(int holderIndex) override;
    void SetWarningSpriteDisactive(int holderIndex) override;
    void ChangeAttackInterval(FP attackDeltaTime) override;

protected:
    void Init() override;
    FP GetLastTime() const override;

private:
    void TakeControl(PropertyHolder& holder);
    void ConveyorBelt(PropertyHolder& holder, const LvVector2& destination);
    void ShowWarning(PropertyHolder& holder, const LvVector2& destination);

    // Where it goes, and how it gets there; in MoveSkillPaths.cpp.

    // Calls back with the place where it will go: at once, or when it is known what is in the way. Doesn't
    // call back if the move has ended by then.
    void FindTargetPos(PropertyHolder& holder, std::function<void(const LvVector2&)> callBack);
    LvVector2 CalculateOffset(const LvVector2& direction) const;
    bool IsStoppedByObstacles(const LvVector2& start, const LvVector2& end) const;
    std::optional<FP> GetMoveTime(FP length) const;  // none: it stops earlier

    void CalculateTimeAndSetTimer(PropertyHolder& holder, const LvVector2& destination);  // a dash
    void BeginMove(PropertyHolder& holder);                                               // a pursuit
    void EndPursuit(PropertyHolder& holder);
    void EachTick(std::function<void(PropertyHolder&)> step);
    void Arrive(PropertyHolder& holder);
    void Finish(int holderIndex);
    void EndMove();

    void HitBetween(PropertyHolder& holder, const LvVector2& from, const LvVector2& to, FP length,
                    FP rotation);
    bool CanHitItem(const FastPhysicsItem& item);
    void CreateFollowEffect(PropertyHolder& holder);
    void BeginLoopSkills();
    void UseLoopSkill(int holderIndex);

    FP maxLength, minLength;
    FP speed, acceleratedSpeed;  // `speed` below 0: it moves backwards
    FP sizeY;                    // of its hits, across the way; 0: it hurts nobody
    LvVector2 offsetY;
    LvVector2 targetOffset;
    FP endDelayTime;

    // When each of its own skills is used, again and again.
    struct LoopTime {
        FP beginUseSkillTime, useSkillDeltaTime;
        FP beginRatio, deltaRatio;  // as shares of the interval between attacks; 0: they don't change
        FP nextUseTime;
    };
    std::vector<LoopTime> loopTimes;

    // For the present move.
    LifeRef<PropertyHolder> moved;  // none: the skill moves nobody
    MapLogicPositionPower originalMapLogicPositionPower{};
    int threadActionIndex = 0;  // changes with each end: late answers compare it
    SyncTimer::Record moveSkillSyncTimerIndex = std::make_shared<std::vector<int32_t>>();
    std::map<int, FP> hitHolderTime;  // by entity: when it can be hit again
    std::vector<std::unique_ptr<IKeptEffect>> followEffectList;

    std::optional<LvVector2> targetPos;  // that the warning has shown
    OwnTimer warningSpriteSetTargetTimer;
};

}  // namespace vobrk
