#include "game/ui/dialogs/AnswerByKeys.h"

#include "engine/ui/InputField.h"
#include "engine/ui/Ui.h"
#include "engine/view/Input.h"
#include "game/ui/CursorManager.h"

namespace vobrk {

bool PressFor(const Widget& button) {
    const auto place = Ui::CenterOf(button);
    if (!place || Ui::At(*place) != &button) return false;
    Ui::Tap(*place);
    return true;
}

void AnswerByKeys(const Widget* enter, const Widget* escape) {
    const CursorManager* arrow = CursorManager::Instance();
    if (InputField::IsTyping() || (arrow && arrow->Owner()->IsActive())) return;  // Enter is theirs
    for (auto [key, button] : {std::pair(Key::Enter, enter), std::pair(Key::Escape, escape)}) {
        if (button && Input::IsPressed(key) && PressFor(*button)) return;
    }
}

}  // namespace vobrk
