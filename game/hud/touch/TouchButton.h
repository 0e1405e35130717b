#pragma once
#include <optional>
#include <string>

#include "engine/ui/Widget.h"
#include "game/battle/control/ButtonName.h"

namespace vobrk {

// Makes its widget a button of the device: held by a finger, it counts there under its name.
class TouchButton : public Component {
public:
    std::string button;  // "Button4"
    Ref<Widget> held;    // shown as long as it is held; may be none

    bool IsHeld() const;  // by finger, key or mouse

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDisable() override { Hold(false); }

private:
    void LateUpdate() override;
    void Hold(bool isHeld);

    std::optional<ButtonName> name;  // none: it only answers
};

}  // namespace vobrk
