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

// Leads through a level: knows its triggers, opens the gate out of it, and moves the run on to the next one
// or ends it. Each scene has one; the lobby, the tutorial and the gathering room have kinds of their own.
// SceneExit.cpp: the way out. triggers/GroupActions.cpp: what it does for the actions of triggers.
class TriggerManager : public LockvaneBehaviour {
public:
    TriggerManager();
    ~TriggerManager();

    static TriggerManager* instance() { return current.Get(); }  // of this scene, or none
    template <class T>
    static T* GetInstance() {
        return dynamic_cast<T*>(instance());
    }
    template <class T>
    static T& GetAction();  // throws when it isn't registered

    std::string specialScene;        // comes before the next one
    bool isCreatedWarpGate = false;  // there is a way out
    bool IsChangeScene() const;      // they are on it
    BaseTrigger* GetTrigger(const std::string& objName) const;

    // For the triggers.
    using Parts = std::pair<std::unique_ptr<ITriggerMechanism>, ITriggerAction*>;
    virtual Parts RegisterTrigger(BaseTrigger& trigger);
    virtual void Trigger(BaseTrigger& /*trigger*/, PropertyHolder& /*holder*/) {}  // its action has run
    virtual void TriggerDestroy(BaseTrigger& trigger);

    // For their actions.
    static void DestroyGameObject(SceneObject& object);
    using BeforeActive = std::function<void(SceneObject&)>;
    static void ActiveGameObject(SceneObject& object,  // one that stands by
                                 const BeforeActive& beforeSyncedActive = nullptr);
    static void HandleCreateAndDestroyObj(BuilderCreateSerializeData* data,
                                          const BeforeActive& beforeSyncedActive = nullptr);
    static void DestroyListed(BuilderCreateSerializeData* data);  // the second half of that
    static void ShowBanner(BuilderCreateSerializeData* data);

    // The gate near this place, where the players can reach it. The scene's second one must be forced, and is
    // where it was asked for.
    static void CreateWarpGate(const LvVector2& pos, bool isForce) { CreateWarpGate(pos, {1, 1}, isForce); }
    static void CreateWarpGate(const LvVector2& pos, const LvVector2& size, bool isForce);

    // Out of this level, once: through this gate, or at once without one.
    virtual void ChangeScene(BaseTrigger* trigger, ChangeSceneType changeSceneType);
    virtual void MasterClientChangeToNextScene();  // rewards are taken
    // One client says so for all. It may leave before it has: then whoever decides next does.
    void GoOnTo(std::function<std::string()> nextScene);

    struct Hooks {
        // Lets them choose their way over the big map, and so moves the run on.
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
