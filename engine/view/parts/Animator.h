#pragma once
#include <map>
#include <memory>
#include <string_view>

#include "engine/view/parts/AnimatorController.h"
#include "engine/world/Component.h"

namespace vobrk {

// A part beside an animator that hears the events of its clips.
class IAnimationEvents {
public:
    virtual ~IAnimationEvents() = default;
    virtual void OnAnimationEvent(const std::string& name, const std::string& value) = 0;
};

// Changes the sprite of its object's renderer as its controller says. Parameters are
// known by ids, which views make once from their names; unknown ones are ignored.
class Animator : public Component {
public:
    static int StringToId(std::string_view name);

    float speed = 1;

    const std::shared_ptr<AnimatorController>& Controller() const { return controller; }
    void SetController(
        std::shared_ptr<AnimatorController> newController);  // begins anew; none shows nothing new

    bool HasParameter(int id) const { return values.contains(id); }
    float GetFloat(int id) const;
    int GetInteger(int id) const { return static_cast<int>(GetFloat(id)); }
    bool GetBool(int id) const { return GetFloat(id) != 0; }
    void SetFloat(int id, float value);
    void SetInteger(int id, int value) { SetFloat(id, static_cast<float>(value)); }
    void SetBool(int id, bool value) { SetFloat(id, value); }
    void SetTrigger(int id) { SetFloat(id, 1); }  // until a clip that waits for it begins

    // Begins a clip at a share of its length. A later change of a parameter may end it.
    void Play(std::string_view clip, float share = 0);
    const AnimatorController::Clip* Current() const { return current; }
    void Step(float seconds);

protected:
    // controller ("^^Name.controller"), speed
    void ReadFields(FieldReader& reader) override;
    void Awake() override { Show(); }
    void OnDisable() override { Reset(); }  // switched off, it forgets its parameters

private:
    void Update() override;
    void Reset();
    void Begin(const AnimatorController::Clip& clip, float share);
    void FollowParameters();
    void Show();
    void RaiseEvents(const AnimatorController::Clip& clip, float from, float to);

    std::shared_ptr<AnimatorController> controller;
    std::map<int, float> values;
    const AnimatorController::Clip* current = nullptr;
    float time = 0;  // in the current clip
    bool hasChanged = false;
};

}  // namespace vobrk
