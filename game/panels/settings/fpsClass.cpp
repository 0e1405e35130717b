#include "game/panels/settings/fpsClass.h"

#include "engine/base/Kinds.h"
#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<fpsClass> registered;
constexpr double updateInterval = 0.7;
Ref<fpsClass> shown;
}  // namespace

void fpsClass::Show(bool isShown) {
    if (isShown && !shown) shown = World::Create("fps", Canvas::Master().Owner())->AddComponent<fpsClass>();
    if (shown) shown->Owner()->SetActive(isShown);
}

void fpsClass::Awake() {
    Widget& label = *Owner()->AddComponent<Label>();
    label.SetRect(1170, 200, 100, 30);
    label.anchoredPosition.x -= Widget::DesignSize.x;
    label.arrange = [&label] {  // beside notches, not below them
        label.anchorMin.x = label.anchorMax.x = Canvas::SafeArea().x + Canvas::SafeArea().width;
    };
    label.style.size = 20;
    label.style.outline = 1;
}

void fpsClass::Update() {
    deltaTimeAccumulator += World::Time().unscaledDelta;
    frameCount++;
    if (deltaTimeAccumulator < updateInterval) return;
    GetComponent<Widget>()->text = Text("FPS: {0:.2f}", frameCount / deltaTimeAccumulator);
    deltaTimeAccumulator = frameCount = 0;
}

}  // namespace vobrk
