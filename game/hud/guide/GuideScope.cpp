#include "game/hud/guide/GuideScope.h"

#include "engine/base/Listeners.h"
#include "engine/base/Text.h"
#include "engine/view/parts/Camera.h"
#include "game/account/UserDataManager.h"
#include "game/core/AudioClipManager.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

void GuideScope::EndPart() {
    for (auto& [name, undo] : std::exchange(parts.back(), {})) Contained("a lesson's end", undo);
    if (parts.size() > 1) parts.pop_back();
}

void GuideScope::Restore() {
    while (parts.size() > 1) EndPart();
    EndPart();
}

void GuideScope::Halt(bool isHalted) {
    Remember("halt", [before = MyLockvaneManager::play->isPauseGame] {
        MyLockvaneManager::play->isPauseGame = before;
    });
    MyLockvaneManager::play->isPauseGame = isHalted;
}

void GuideScope::SetReplayMode(ReplayMode mode) {
    Remember("mode", [before = ReplayRecord::replayMode] { ReplayRecord::replayMode = before; });
    ReplayRecord::replayMode = mode;
}

void GuideScope::Conceal(Widget& control) {
    const ObjectId id = control.Id();
    Remember(Text("control {0}.{1}", id.slot, id.generation), [control = Ref(&control)] {
        if (control) Reveal(*control);
    });
    control.alpha = 0;
    control.interactable = false;
}

void GuideScope::Reveal(Widget& control) {
    control.alpha = 1;
    control.interactable = true;
}

void GuideScope::Look(SceneObject& target, float size) {
    Camera* camera = Camera::Main();
    if (!camera) return;
    Remember("camera", [camera = Ref(camera), follow = camera->follow, size = camera->orthographicSize] {
        if (!camera) return;
        camera->follow = follow;
        camera->orthographicSize = size;
    });
    camera->follow = &target;
    camera->orthographicSize = size;
}

void GuideScope::SetMusic(float share) {
    const float chosen = UserDataManager::Instance()->bgmVolume;
    Remember("music", [] { AudioClipManager::ChangeBGMVolume(UserDataManager::Instance()->bgmVolume); });
    AudioClipManager::ChangeBGMVolume(chosen * share);
}

}  // namespace vobrk
