#include "engine/ui/parts/GlidroSequence.h"

#include "engine/base/Kinds.h"
#include "engine/ui/parts/GlidroAnimation.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<GlidroSequence> registered;
}

void GlidroSequence::ReadFields(FieldReader& reader) {
    reader.Read("autoKill", setAutoSkill);
    reader.Read("relative", setRelative);
    reader.Read("append", autoAppend);
    reader.Read("loop", loop);
    reader.Read("delay", delayTime);
}

void GlidroSequence::Init() {
    if (std::exchange(isInit, true)) return;
    for (GlidroAnimation* animation : Owner()->GetComponents<GlidroAnimation>()) {
        if (!animation->IsEnabled()) continue;
        animation->Kill(false);
        animation->autoPlay = false;
        animation->autoKill = setAutoSkill;
        _animations.push_back(animation);
    }
}

const std::vector<GlidroAnimation*>& GlidroSequence::animations() {
    Init();
    return _animations;
}

void GlidroSequence::Play() { Play(sequence, false); }
void GlidroSequence::PlayReverse() { Play(reverseSequence, true); }

void GlidroSequence::Play(TweenPtr& way, bool backwards) {
    if (!way || way->IsDead() || setAutoSkill) {
        if (way) way->Kill();
        way = Build(backwards);
    }
    way->Rewind();
    way->Play();
}

TweenPtr GlidroSequence::Build(bool backwards) {
    TweenPtr built = Tween::Sequence(this);
    for (GlidroAnimation* animation : animations()) {
        animation->Kill(false);
        TweenPtr tween = animation->CreateTween(backwards);
        autoAppend ? built->Append(tween) : built->Insert(0, tween);
    }
    built->SetAutoKill(setAutoSkill)->SetRelative(setRelative)->SetDelay(delayTime)->SetLoops(loop);
    built->OnComplete([this] { onComplete.RaiseToPresent("sequence complete"); });
    if (callOnSequenceCreate) callOnSequenceCreate(*built);
    return built;
}

void GlidroSequence::KillSequnce(bool complete) {
    for (TweenPtr* way : {&sequence, &reverseSequence}) {
        if (TweenPtr last = std::exchange(*way, nullptr)) last->Kill(complete);
    }
}

void GlidroSequence::CompleteSequence(bool withCallbacks) {
    for (const TweenPtr& way : {sequence, reverseSequence}) {
        if (way && way->IsPlaying()) way->Complete(withCallbacks);
    }
}

bool GlidroSequence::isPlaying() const {
    return (sequence && sequence->IsPlaying()) || (reverseSequence && reverseSequence->IsPlaying());
}

}  // namespace vobrk
