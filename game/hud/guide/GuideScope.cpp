#include "game/hud/guide/GuideScope.h"

#include "engine/base/Listeners.h"
#include "engine/base/Text.h"
#include "engine/view/parts/Camera.h"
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

}  // namespace vobrk
