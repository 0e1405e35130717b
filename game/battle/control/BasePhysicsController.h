#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/Listeners.h"
#include "game/battle/control/Reach.h"
#include "game/battle/control/SpeedCalculater.h"
#include "game/battle/entity/EntityLife.h"
#include "game/battle/objects/GameBehaviour.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/ILockvaneCollideProcess.h"

namespace vobrk {

class BaseStateManager;
class LvFollowTransform2D;
enum class OperationMoveState;
enum class MapLogicPositionPower;

// Moves an entity. Angles are degrees.
class BasePhysicsController : public GameBehaviour,
                              public IPropertyHolderProcess,
                              public IPoolObj,
                              public ILockvaneCollideProcess {
public:
    // In both coordinates of a direction: the direction stays as it was.
    static constexpr FP SameAsBefore = FP::MaxValue;

    SpeedCalculater speedCalculater;
    FP moveRotationZ;        // the direction in which it last walked
    FP direction1RotationZ;  // the direction in which it aims
    FP velocityRotationZ;
    FP lastTickSpeed;               // how fast it was; skills may raise it
    bool isLongTimeNoMove = false;  // the player has predicted the same place again and again
    Listeners onAddOtherSpeed;      // raised without values when something has knocked it

    bool isMove() const;  // for the view
    FP speed() const;

    virtual void Move(const LvVector2& moveDirection);
    virtual void RotateDirection1(const LvVector2& direction);
    virtual void RotateDirection1(FP rotationZ, bool force, bool rotateTarget);

    virtual void AddOtherSpeed(const LvVector2& speed, bool isForceAdd);
    virtual void RemoveOtherSpeed();
    virtual void AddSpeedDuringSpecialState(OperationMoveState state, const LvVector2& speed, FP decayTime);
    void RemoveSpeed(int index);
    void RemoveAllSpeed();

    // Takes over what the player's own client has predicted. The prediction is ignored if the simulation has
    // moved the entity since: it was made before that, and would undo the move.
    void SetPredictionPosAndVelocity(const LvVector2& predictionPos,
                                     std::span<const uint8_t> predictionVelocity, int predictionTick,
                                     uint8_t knownPuts);
    static void PutAt(PropertyHolder& holder, const LvVector2& place);  // when the simulation itself moves it
    static constexpr uint8_t AnyPuts = UINT8_MAX;                       // in a record that doesn't say
    uint8_t puts = 0;    // how often the simulation has moved it, from 0 to 254 and then from 0 again
    void StuckDetach();  // the player asks for a way out of a wall

    void SetNeedCheckPosition(bool need) { needCheckPosition = need; }
    void SetCheckPositionInterval(FP checkInterval) { checkPositionInterval = checkInterval; }

    // The children whose names contain this.
    std::vector<LvFollowTransform2D*> FindNameContain(std::string_view name) const;

    void OnSyncedStart() override;
    void OnPreSyncedUpdate() override;
    void OnSyncedLateUpdate() override;
    void OnSyncedCollisionEnter(const LvCollision2D& collision) override;
    void InitAfterPropertyHolderStart() override;
    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    void GuardPosition();
    void CheckPosition();
    void LogPlace(std::string_view what, const LvVector2& rightPos) const;
    void OnPositionRectify(const LvVector2& rightPos);
    void CallBack();

    std::vector<Ref<LvFollowTransform2D>> rotateBySpeedFollowTraArray, rotateByDirection1,
        rotateByDirection1OnlyTwoDirection, rotateByVelocity;
    BaseStateManager* stateManager = nullptr;  // null until the entity has started
    LvRigidBody2D* lvBody = nullptr;
    bool _isMove = false;
    LvVector2 lastMoveDirection, lastRotateDirection1;
    FP sqrMinTriggerRebound;
    int oldPredictionTick = 0;
    int noMoveTime = 0;
    LvVector2 lastPredictionPos;
    Reach reach;
    FP reachTime;  // `reach` has grown until this time

    MapLogicPositionPower templatePositionPower{};
    LvVector2 bornPosition;
    bool needCheckPosition = false;  // whether it is still within the walls
    FP checkPositionInterval = 20;
    FP nextCheckTime;
    int rectifyNum = 0;
};

// A wall or another obstacle.
class BaseWall : public Component {
public:
    FP reboundParam;  // how strongly it throws back

protected:
    void Awake() override;
};

}  // namespace vobrk
