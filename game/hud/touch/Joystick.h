#pragma once
#include <optional>

#include "engine/ui/Elements.h"

namespace vobrk {

struct Touch;

// A stick for the thumb, which walks the player. Its object is the area in which a finger may take it.
class Joystick : public Component, public Elements {
public:
    // Stays where it is, or comes to the finger. With the last kind the knob can leave the rim.
    enum class Kind { Fixed, Floating, Following };
    void SetKind(Kind kind);

protected:
    void Awake() override;
    void OnDisable() override { Release(); }
    int UpdateOrder() const override { return -1100; }  // so that the device reads it in the same frame

private:
    void Update() override;
    void LateUpdate() override;
    void Take(PointerEvent event);
    void Release();
    float Radius() const { return rim->sizeDelta.x / 2 - knob->sizeDelta.x / 4; }

    EL(Image, rim);
    EL(Image, knob);
    EL(Image, fixedMark);

    Kind kind = Kind::Fixed;
    std::optional<int64_t> finger;
    Vector2 center;  // on the screen, while a finger holds it
    Vector2 rest;    // where the rim goes back to
};

}  // namespace vobrk
