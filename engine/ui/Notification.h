#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// Shows and hides a panel with its animations. A show during the beginning of a hide
// cancels the hide: dialogs show their next request that way.
class Notification : public Component {
public:
    Listeners onShow;  // at every Show, also of what is shown already
    Listeners onHide;  // once it is certain that it goes
    Listeners onInAnimationsStart, onInAnimationsFinish;
    Listeners onOutAnimationsStart;  // may show it again
    Listeners onOutAnimationsFinish;
    Listeners onContainerDisable;  // it is gone from the screen

    bool startHidden = false;
    bool cannotHide = false;    // ignores every request to hide
    float seconds = 0.2f;       // of each animation
    Ref<Component> customData;  // the panel

    bool IsVisible() const { return isVisible; }
    void Show();
    // For what nobody has asked for: whoever is busy with something else presses on before they see it.
    void HearOnlyLater();
    void Hide(bool destroy = false);  // destroys also what is hidden already

protected:
    void ReadFields(FieldReader& reader) override;
    void Start() override;

private:
    void Hear(bool hears);
    void Fade(float from, float to, std::function<void()> done);

    bool isVisible = false;
    bool isLeaving = false;  // may be shown again at once, as something else
    bool isDoomed = false;   // destroyed once it is hidden
    bool isDeaf = false;
    int turn = 0;  // counts shows and hides, so that an animation's end knows whether it is still wanted
};

}  // namespace vobrk
