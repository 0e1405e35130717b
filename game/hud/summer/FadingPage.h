#pragma once
#include "engine/ui/Animate.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// A part of a panel that comes and goes softly.
class FadingPage : public BaseSubPanel {
public:
    void Leave() {
        if (!GetComponent<Widget>()->interactable) return;
        GetComponent<Widget>()->interactable = false;
        FadeTo(0, 0.3f)->OnComplete([this] { Hide(); });
    }

protected:
    void OnShow() override {
        BaseSubPanel::OnShow();
        GetComponent<Widget>()->interactable = true;
        GetComponent<Widget>()->alpha = 0;
        FadeTo(1, 0.6f);
    }

private:
    Tween* FadeTo(float alpha, float seconds) {
        if (fade) fade->Kill();
        fade = Animate::Fade(*Owner(), alpha, seconds);
        return fade.get();
    }
    TweenPtr fade;
};

}  // namespace vobrk
