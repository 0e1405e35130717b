#include "game/hud/guide/SceneLessons.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Routine.h"
#include "engine/world/World.h"
#include "game/account/connection/LogManager.h"
#include "game/core/SceneName.h"
#include "game/hud/player/MissionTracker.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

namespace {
template <class T>
T* FindNamed(std::string_view name) {
    for (T* part : World::FindComponents<T>(true)) {
        if (part->Owner()->name == name) return part;
    }
    return nullptr;
}
}  // namespace

SceneObject* FindControl(std::string_view name) {
    const Widget* widget = FindNamed<Widget>(name);
    return widget ? widget->Owner() : nullptr;
}

BaseTrigger* FindTrigger(std::string_view name) { return FindNamed<BaseTrigger>(name); }

bool HasAll(std::initializer_list<const char*> things) {
    return std::ranges::all_of(things, [](const char* name) {
        if (FindNamed<Component>(name)) return true;
        Log::Error("{0} has no {1}", SceneName::current(), name);
        return false;
    });
}

void LeaveScene() {
    MyLockvaneManager::EnterTick(
        [] { TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::AutoChangeScene); });
}

void Conceal(GuideNotification& guide, std::initializer_list<const char*> controls) {
    for (const char* name : controls) {
        if (auto* control = FindNamed<Widget>(name)) guide.scope.Conceal(*control);
    }
}

Routine PointAt(GuideNotification& guide, SceneObject* target, std::string text) {
    if (!target) co_return;
    guide.SetHead(0, "GuideNotification/headBig_Alice");
    guide.heightLightObjList = {target};
    co_await guide.ShowEffectHeightLightCoroutine(0, text, true);
    guide.heightLightObjList.clear();
    guide.HideAllTalkItem();
}

void TellChannel(int event) {
    if (*MissionTracker::tellChannel) (*MissionTracker::tellChannel)(event);
}

void LogBegin(const std::string& lesson) {
    constexpr int Begun = 40008;
    LogManager::LogEventToServer(Begun, {"0", SceneName::current(), lesson});
}

}  // namespace vobrk
