#include "game/hud/WorldFollow.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Ui.h"
#include "engine/view/parts/Camera.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<WorldFollow> registered;
}

void WorldFollow::Follow() {
    Camera* camera = Camera::Main();
    if (!target || !camera) return;
    const Vector2 place = camera->ToScreen(Ui::ScreenSize()) * (target->Position() + offset);
    Utils::SetUIWorldPos(*GetComponent<Widget>(), Utils::GetScreenPosToCanvasWorldPos(place));
}

std::function<Vector2()> PlaceBehind(Widget& widget) {
    return [widget = Ref<Widget>(&widget)] {
        Camera* camera = Camera::Main();
        const auto place = widget ? Ui::CenterOf(*widget) : std::nullopt;
        return camera && place ? camera->ToScreen(Ui::ScreenSize()).Inverse() * *place : Vector2();
    };
}

}  // namespace vobrk
