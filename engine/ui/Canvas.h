#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// The outermost widget of its object: all others lie in it, in front of the world. It is as large as the
// design frame, or more on one side: scaled by the width on narrow screens and by the height on wide ones.
class Canvas : public Widget {
public:
    static constexpr float WidestByWidth = 1.65f;

    Canvas() { sizeDelta = DesignSize; }  // until it is first arranged

    int order = 0;  // higher ones cover lower ones

    // Pixels a unit.
    static float ScaleFor(Vector2 screen);

    // The one that panels open on; kept across scenes.
    static Canvas& Master();
    static const std::vector<Ref<Canvas>>& All();  // lowest first

    // What notches and rounded corners leave free, as a share of the screen.
    static void SetSafeArea(Rect shares);
    static Rect SafeArea();

protected:
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace vobrk
