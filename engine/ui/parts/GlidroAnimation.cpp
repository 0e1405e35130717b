#include "engine/ui/parts/GlidroAnimation.h"

#include "engine/base/EnumName.h"
#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "engine/ui/Widget.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<GlidroAnimation> registered;

template <class E>
void ReadName(FieldReader& reader, std::string_view field, E& value) {
    const Json* json = reader.Find(field);
    if (!json) return;
    auto read = EnumFromName<E>(json->Text());
    if (!read) json->Fail("there is no " + std::string(field) + " of this name");
    value = *read;
}

}  // namespace

// to: a number, a pair or a text, as the type asks for
void GlidroAnimation::ReadFields(FieldReader& reader) {
    ReadName(reader, "type", animationType);
    ReadName(reader, "ease", easeType);
    reader.Read("duration", duration);
    reader.Read("delay", delay);
    reader.Read("loops", loops);
    reader.Read("relative", isRelative);
    reader.Read("autoPlay", autoPlay);
    reader.Read("autoKill", autoKill);
    switch (animationType) {
        case AnimationType::Rotate:
        case AnimationType::Fade:
        case AnimationType::ShakeRotation:
            reader.Read("to", endValueFloat);
            break;
        case AnimationType::Text:
            reader.Read("to", endValueString);
            break;
        default:
            reader.Read("to", endValueV2);
    }
}

void GlidroAnimation::Awake() {
    if (autoPlay) CreateTween();
}

TweenPtr GlidroAnimation::Change(float sign) {
    SceneObject& object = *Owner();
    switch (animationType) {
        case AnimationType::Move:
            return Animate::Move(object, endValueV2 * sign, duration);
        case AnimationType::Rotate:
            return Animate::Rotate(object, endValueFloat * sign, duration);
        case AnimationType::Scale:
            return Animate::Scale(object, endValueV2 * sign, duration);
        case AnimationType::Fade:
            return Animate::Fade(object, endValueFloat * sign, duration);
        case AnimationType::Text:
            return Animate::Type(*object.GetComponent<Widget>(), endValueString, duration);
        case AnimationType::PunchScale:
            return Animate::PunchScale(object, endValueV2 * sign, duration);
        case AnimationType::ShakePosition:
            return Animate::ShakePosition(object, endValueV2, duration);
        case AnimationType::ShakeRotation:
            return Animate::ShakeRotation(object, endValueFloat, duration);
    }
    return nullptr;
}

TweenPtr GlidroAnimation::CreateTween(bool backwards) {
    TweenPtr change = Change(backwards ? -1 : 1);
    change->SetEase(easeType)->SetRelative(isRelative);
    tween = Tween::Sequence(this);
    tween->AppendCallback([this] { onStart.RaiseToPresent("animation start"); })->Append(change);
    tween->SetDelay(delay)->SetLoops(loops)->SetAutoKill(autoKill);
    tween->OnComplete([this] { onComplete.RaiseToPresent("animation complete"); });
    if (!autoPlay) tween->Pause();
    return tween;
}

void GlidroAnimation::CustomPlay(bool complete) {
    Kill(complete);
    CreateTween()->Play();
}

void GlidroAnimation::Kill(bool complete) {
    if (TweenPtr last = std::exchange(tween, nullptr)) last->Kill(complete);
}

}  // namespace vobrk
