#pragma once
#include "engine/base/Vector2.h"
#include "engine/world/Component.h"

namespace vobrk {

class Animator;
class SpriteRenderer;

// The states that animator controllers know by the number in "param".
enum class DemoState { Idle, Run, Dead, BeHit, Skill0 };

// What hero and monsters of the demo have in common: they walk, strike, are hit and die.
class DemoFigure : public Component {
public:
    bool IsDead() const { return health <= 0; }
    void Hit(Vector2 from);

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void LateUpdate() override;

    void Show(DemoState state, double seconds);  // what it does now; walking waits until then
    bool IsBusy() const;
    void Walk(Vector2 way);
    void Say(const std::string& text);
    static void PlaySound(const std::string& file);

    virtual void OnDie() {}

    float speed = 3;
    int health = 3;
    std::string hitSound = "SwordHit.ogg";
    std::string dieSound = "SlimeHit.wav";

private:
    Animator* animator = nullptr;
    SpriteRenderer* body = nullptr;
    double busyUntil = 0;
    Vector2 push;
};

}  // namespace vobrk
