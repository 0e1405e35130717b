#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// Shows the frame rate at the right edge of the screen, over every scene, if the player has switched it on.
class fpsClass : public Component {
public:
    static void Show(bool isShown);

protected:
    void Awake() override;
    void Update() override;

private:
    double deltaTimeAccumulator = 0;
    int frameCount = 0;
};

}  // namespace vobrk
