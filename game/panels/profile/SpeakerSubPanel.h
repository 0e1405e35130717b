#pragma once
#include "engine/ui/Tween.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// What the server tells everybody, running through a strip from right to left, one text after the other. It
// is there only while there is something to read.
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
