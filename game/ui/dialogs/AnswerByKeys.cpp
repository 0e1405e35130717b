#include "game/ui/dialogs/AnswerByKeys.h"

#include "engine/ui/InputField.h"
#include "engine/ui/Ui.h"
#include "engine/view/Input.h"
#include "game/ui/CursorManager.h"

namespace vobrk {

void AnswerByKeys(const Widget* enter, const Widget* escape) {
    const CursorManager* arrow = CursorManager::Instance();
    if (InputField::IsTyping() || (arrow && arrow->Owner()->IsActive())) return;  // they hear Enter
    for (auto [key, button] : {std::pair(Key::Enter, enter), std::pair(Key::Escape, escape)}) {
        const auto place = button && Input::IsPressed(key) ? Ui::CenterOf(*button) : std::nullopt;
        if (place && Ui::At(*place) == button) return Ui::Tap(*place);
    }
}

}  // namespace vobrk
