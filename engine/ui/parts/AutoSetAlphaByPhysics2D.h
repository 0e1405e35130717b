#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// Fades its widget while something of the scene that matters lies beneath it.
class AutoSetAlphaByPhysics2D : public Component {
public:
    Ref<Widget> referenceRectTransform;  // what counts; none: the widget itself
    float alphaWhenCollider = 0.5f;
    int colliderMask = 0;

protected:
    void ReadFields(FieldReader& reader) override;

private:
    void Update() override;
};

}  // namespace vobrk
