#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "engine/base/Kept.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "game/level/triggers/CheckObjDestroy.h"
#include "game/level/triggers/TriggerAction.h"
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

class BuilderCreateSerializeData;
class ILockvaneUISelect;
class ITriggerMechanism;

enum class ChangeSceneType { Portal, AutoChangeScene, AllPlayerDead };  // how a scene is left

// Leads the players through a level: knows its triggers, opens the gate, and moves the run on to the next
// scene or ends it. Each scene has one. The lobby, the tutorial and the gathering room have their own kinds.
// SceneExit.cpp has the way out, triggers/GroupActions.cpp what the actions of triggers call.
class TriggerManager : public LockvaneBehaviour {
public:
    TriggerManager();
    ~TriggerManager();

    static TriggerManager* instance() { return current.Get(); }  // null in a scene without one
    template <class T>
    static T* GetInstance() {
        return dynamic_cast<T*>(instance());
    }
    template <class T>
    static T& GetAction();  // throws if there is no such action

    std::string specialScene;        // if set, it is played before the next scene
    bool isCreatedWarpGate = false;  // the level has a way out
    bool IsChangeScene() const;      // the players are leaving the level
    BaseTrigger* GetTrigger(const std::string& objName) const;

    // The triggers call these.
    using Parts = std::pair<std::unique_ptr<ITriggerMechanism>, ITriggerAction*>;
    virtual Parts RegisterTrigger(BaseTrigger& trigger);
    virtual void Trigger(BaseTrigger& /*trigger*/, PropertyHolder& /*holder*/) {}  // after its action
    virtual void TriggerDestroy(BaseTrigger& trigger);

    // The actions of triggers call these.
    static void DestroyGameObject(SceneObject& object);
    using BeforeActive = std::function<void(SceneObject&)>;
    static void ActiveGameObject(SceneObject& object,  // one that the level has held back
                                 const BeforeActive& beforeSyncedActive = nullptr);
    static void HandleCreateAndDestroyObj(BuilderCreateSerializeData* data,
                                          const BeforeActive& beforeSyncedActive = nullptr);
    static void DestroyListed(BuilderCreateSerializeData* data);  // only the second half of the above
    static void ShowBanner(BuilderCreateSerializeData* data);

    // Opens a gate near this place, where the players can reach it. Does nothing if the scene has a gate
    // already, except with `isForce`. A forced gate stands at the place itself, if that is free.
    static void CreateWarpGate(const LvVector2& pos, bool isForce) { CreateWarpGate(pos, {1, 1}, isForce); }
    static void CreateWarpGate(const LvVector2& pos, const LvVector2& size, bool isForce);

    // Leaves this level, once: through this gate, or at once if it is null.
    virtual void ChangeScene(BaseTrigger* trigger, ChangeSceneType changeSceneType);
    virtual void MasterClientChangeToNextScene();  // goes on, once the rewards are taken
    // One client writes the next scene for all. If that client leaves first, the client that decides next
    // does it.
    void GoOnTo(std::function<std::string()> nextScene);

    struct Hooks {
        // Lets the players choose their way on the big map, which moves the run on.
        std::function<ILockvaneUISelect*()> chooseWay;
    };
    static inline Kept<Hooks> hooks{Lifetime::Process};

    void OnSyncedStart() override;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    static bool IsRunEnd();
    static std::string NextScene();
    static FP ShowLongMap();
    void ChangeSceneInGameAction();
    void GoOnTo(const std::string& fromScene, std::function<std::string()> nextScene);
    void TellMissionInit();

    static inline Ref<TriggerManager> current;

    std::map<TriggerType, std::unique_ptr<ITriggerAction>> triggerActionDic;
    std::map<std::string, Ref<BaseTrigger>> triggerDic;
    bool isMissionInit = false;
    bool isDispatchLevelPass = false;
};

template <class T>
T& TriggerManager::GetAction() {
    if (instance()) {
        for (auto& [type, action] : instance()->triggerActionDic) {
            if (auto* found = dynamic_cast<T*>(action.get())) return *found;
        }
    }
    throw std::runtime_error(Text("{0}不存在", TypeName<T>()));
}

}  // namespace vobrk
