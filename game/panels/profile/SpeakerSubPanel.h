#pragma once
#include "engine/ui/Tween.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The server's messages to everybody. They run through a strip from right to left, one after another. The
// strip is hidden while there is no message.
class SpeakerSubPanel : public BaseSubPanel {
public:
    EL(Box, viewRect);
    EL(Label, speakerText);
    EL(Image, speakerImageRect);

    void UpdateView();

protected:
    void Awake() override;
    void OnShow() override;

private:
    void Run();

    TweenPtr tween;
};

}  // namespace vobrk
