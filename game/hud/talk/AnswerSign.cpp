#include "engine/base/Kinds.h"
#include "engine/ui/Widget.h"
#include "engine/world/FieldReader.h"
#include "game/view/input/PCInput.h"

namespace vobrk {

namespace {

// On a label: says what chooses an answer. On a phone that is the button with the same number, otherwise what
// stands in for it.
class AnswerSign : public Component {
protected:
    void ReadFields(FieldReader& reader) override { reader.Read("answer", answer); }
    void Awake() override {
        Widget& sign = *GetComponent<Widget>();
        const bool isKey = answer == 2;  // as PCInput reads them
        if (PCInput::IsTouchScreen()) {
            sign.text = std::to_string(answer);
        } else if (isKey) {
            sign.text = "1";
            sign.SetSprite("Signs/key");
        } else {
            sign.SetSprite(answer == 1 ? "Signs/mouse_right" : "Signs/mouse_left");
        }
    }

private:
    int answer = 1;
};
const Kinds<Component>::Of<AnswerSign> registered;

}  // namespace

}  // namespace vobrk
