#pragma once
#include <climits>
#include <memory>
#include <string>

#include "engine/base/LvVector2.h"
#include "engine/base/StateTracker.h"
#include "game/battle/Talk.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/objects/GameBehaviour.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/BehaviorTree.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/run/CarryOver.h"

namespace vobrk {

class BaseStateManager;
struct DamageParam;
class PropertyHolder;

// Thinks for an entity. It is also what the tasks of its tree know and share; they find it by their owner.
// BaseBehaviorTree.cpp: this one and its two kinds.
class BaseBehaviorTree : public BehaviorTree, public IPoolObj, public ICloneObj {
public:
    PropertyHolder* propertyHolder = nullptr;
    LvVector2 startPos;  // where the entity belongs

    // Entities by their index; 0: none.
    int targetIndex = 0;
    int followTargetIndex = 0;  // its master
    int damageHolderIndex = 0;  // who hit it last, and when
    FP damageTime;
    int callHelpHolderIndex = 0;  // the enemy against whom a friend called for help, and when
    FP callHelpTime;

    LvVector2 targetPosition;             // where its spawner sends it
    bool isPlayerCall = false;            // summoned by a player, or by a player's summon
    bool cannotRunMoveBehaviour = false;  // moving tasks wait

    // The way that several moving tasks follow.
    TrackableList<LvVector2> sharePath;
    int sharePathIndex = 0;
    FP sharePathValidTime;

    TrackableDictionary<int, int> timeDic;  // how often tasks have run, by their number

    void Init(PropertyHolder& holder);
    void Init(const BaseCloneData& data) override;  // makes the entity a summon of its maker
    void OnHurt(const DamageParam& damageParam, int damage);
    void SetCallHelp(int holderIndex);

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

protected:
    void Awake() override;
};

// Leads an idle person around the place.
class WalkAroundBehaviorTree : public BaseBehaviorTree {
public:
    using BaseBehaviorTree::Init;
    void Init(SceneObject* points);  // its children are the points; may be none

    std::vector<LvVector2> posArray;
};

// A dialogue. It is on the player's object while the talk lasts.
class TalkBehaviorTree : public BaseBehaviorTree {
public:
    // The player's answer to the last question. It lasts for one tick of the tree.
    static constexpr int NoAnswer = INT_MIN;
    int selectIndex = NoAnswer;
    std::string otherMessageData;  // the answer that a panel gave; empty: none

    bool isFinish = false;
    INpcTalker* npcTalker = nullptr;  // who talks with the player

    void EnableBehavior() override;
    void ResetObj() override;

protected:
    void Awake() override;
};

// Ticks the tree of an entity: a monster's, a pet's, or that of a player who is away.
class BaseAIController : public GameBehaviour, public IPoolObj, public ISerialize {
public:
    static constexpr FP RunAIDeltaTime = 0;  // between two runs; 0: in every tick
    static FP AITickDeltaTime() { return LockvaneManager::DeltaTime() + RunAIDeltaTime; }

    BaseBehaviorTree* behaviorTree = nullptr;
    std::string walkAroundAITreePath;  // empty: the usual one
    bool isActive = true;              // for a player: true only while the AI plays for them

    // Takes the tree at this address and ends the present one. An empty address, or one that doesn't exist,
    // only ends it.
    void SetAITree(const std::string& loadPath);
    void SetSerializeDataAITree();  // takes the entity's own tree
    void SetDisable(bool value) { isDisable = value; }
    void SetWalkAround(bool value) { isWalkAround = value && walkAroundTree; }
    void SetTalkSelf(const TalkSelfConfigRow* row);  // none: silent

    void OnSyncedStart() override;
    void OnSyncedUpdate() override;

    void Serialize(CarriedData& dic) override;
    void DeSerialize(const CarriedData& dic) override;

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDestroy() override;

    virtual bool OnFollowTargetDisappear();  // its master is gone; whether it still acts in this tick

    BaseStateManager* stateManager = nullptr;
    FP nextRunAITime;
    bool isDisable = false;

private:
    void StartWalkAround();
    void DropHiddenTarget();

    std::string srializeAITreeLoadPath;
    bool isSetExternalBehavior = false;
    bool isCallOnFollowTargetDisappear = false;
    WalkAroundBehaviorTree* walkAroundTree = nullptr;
    bool isWalkAround = false;
    std::unique_ptr<ITalkSelf> talkSelfController;
};

}  // namespace vobrk
