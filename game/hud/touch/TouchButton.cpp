#include "game/hud/touch/TouchButton.h"

#include "engine/base/EnumName.h"
#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/view/input/PCInput.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<TouchButton> registered;
}

void TouchButton::ReadFields(FieldReader& reader) {
    reader.Read("button", button);
    reader.Read("held", held);
}

void TouchButton::Awake() {
    for (int i = 0; i < ButtonCount; i++) {
        if (EnumName(ButtonName{i}) == button) name = ButtonName{i};
    }
    auto* widget = GetComponent<Widget>();
    widget->onDown.Add(Listener<PointerEvent>([this](PointerEvent) { Hold(true); }));
    widget->onUp.Add(Listener<PointerEvent>([this](PointerEvent) { Hold(false); }));
}

void TouchButton::Hold(bool isHeld) { touchControls->Hold(button, isHeld); }

bool TouchButton::IsHeld() const {
    return touchControls->IsHeld(button) || (name && InputManager::Instance()->IsButton(*name));
}

void TouchButton::LateUpdate() {
    if (held) held->SetActive(IsHeld());
}

}  // namespace vobrk
