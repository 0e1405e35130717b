#pragma once
#include "engine/base/Kinds.h"

namespace vobrk {

class BaseTrigger;
class PropertyHolder;

enum class BannerColor { Red, Yellow, Green, Blue };

// What a trigger does. Levels store the numbers.
enum class TriggerType {
    CreateWarpGate = 0,
    ChangeScene = 1,
    Active = 2,
    Treasure = 3,
    Card = 4,
    Survive = 5,
    CleanEnemy = 6,
    CreateWarpGateByClean = 7,
    ShowBanner = 8,
    Bottle = 9,
    ShowUI = 10,
    Loot = 11,
    SpecialCreateWarpGate = 12,
    UseBottle = 13,
    Shop = 16,
    Portal = 17,
    CheckObjDestroy = 19,
    CreateAndDestroyTrigger = 20,
    MaterialFall = 21,
    SkyBattleBox = 24,
    Spike = 25,
    RaceStartLine = 27,
    RaceFinishLine = 28,
    Evacuate = 29,
    GuideAliceTalk = 30,
    ChangeSceneEchoDream = 31,
    ShowPlayerTitle = 32,
    AutoChangeScene = 33,
};

// One action serves all triggers of its type. It is made with the scene and destroyed with it, so what it
// remembers is about this scene only. One line beside its code registers it:
//     static const Kinds<ITriggerAction>::Of<ChangeSceneAction> registered;
class ITriggerAction {
public:
    virtual ~ITriggerAction() = default;
    virtual TriggerType Type() const = 0;
    virtual void RegisterTrigger(BaseTrigger& /*trigger*/) {}  // the trigger has started
    virtual void Execute(BaseTrigger& /*trigger*/, PropertyHolder& /*holder*/) {}
    virtual void DestroyTrigger(BaseTrigger& /*trigger*/) {}  // the trigger is gone
};

}  // namespace vobrk
