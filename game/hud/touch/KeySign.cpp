#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/view/Screen.h"
#include "game/hud/touch/TouchButton.h"
#include "game/view/input/PCInput.h"

namespace vobrk {

namespace {

struct Key {
    std::string_view button, sign;  // a picture or a letter, as PCInput reads them
};
constexpr Key keys[] = {
    {"Button1", "Signs/mouse_left"},
    {"Button3", "1"},
    {"Button4", "2"},
    {"Button5", "E"},
    {"Button6", "R"},
    {"Button7", "Signs/mouse_right"},
    {"Button8", "3"},
    {"Button9", "4"},
    {"Button15", "P"},
    {"NewSelectButton1", "Signs/mouse_right"},
    {"NewSelectButton2", "1"},
    {"NewSelectButton3", "Signs/mouse_left"},
};

// On a label: says what presses the button that it belongs to. On a phone that is a finger, and only answers
// have a sign: their number.
class KeySign : public Component {
    void Awake() override {
        Widget& label = *GetComponent<Widget>();
        const std::string& button = Owner()->GetComponentInParent<TouchButton>()->button;
        const auto* key = std::ranges::find(keys, button, &Key::button);
        if (PCInput::IsTouchScreen()) {
            if (button.starts_with("NewSelect")) label.text = button.back();
        } else if (key == std::end(keys)) {
            return;
        } else if (key->sign.size() == 1) {
            label.text = Screen::Written(key->sign);
            label.SetSprite("Signs/key");
        } else {
            label.SetSprite(std::string(key->sign));
        }
    }
};
const Kinds<Component>::Of<KeySign> registered;

}  // namespace

}  // namespace vobrk
