#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// Keeps a widget that would fill the screen clear of notches and rounded corners.
class SafePadding : public Component {
protected:
    void Awake() override;
};

}  // namespace vobrk
