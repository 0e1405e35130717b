#include "game/ui/HearOnlyLater.h"

#include "engine/ui/Tween.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

void HearOnlyLater(BaseUIPanel& panel, float seconds) {
    // The panel's animations change its own widget, so only its children are switched.
    auto hear = [&panel](bool hears) {
        for (int i = 0; i < panel.Owner()->ChildCount(); i++)
            if (auto* part = panel.Owner()->Child(i)->GetComponent<Widget>()) part->interactable = hears;
    };
    hear(false);
    Tween::Share(&panel, seconds, [](float) {})->SetUnscaled(true)->OnComplete([hear] { hear(true); });
}

}  // namespace vobrk
