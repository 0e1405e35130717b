#include "game/view/weapons/SwingWeapons.h"

#include "engine/base/Kinds.h"
#include "engine/ui/parts/GlidroAnimation.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/world/FieldReader.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

using Event = EventName::GameEvent;

void SwingWeaponRenderController::ReadFields(FieldReader& reader) {
    BaseWeaponRenderController::ReadFields(reader);
    reader.Read("normalGlidroSequence", normalGlidroSequence);
    reader.Read("accumlateGlidroSequence", accumlateGlidroSequence);
}

void SwingWeaponRenderController::Awake() {
    BaseWeaponRenderController::Awake();
    if (!accumlateGlidroSequence) return;
    for (size_t step = Raise; step <= Strike; step++) accumlateTargetZ += Charge(step).endValueFloat;
}

void SwingWeaponRenderController::OnSyncedStart() {
    BaseWeaponRenderController::OnSyncedStart();
    if (!isCanAccumlate() || !accumlateGlidroSequence) return;
    Listen(weapon->skillContainer->NameOf(EventName::GameEvent::OnStartAccumlate),
           [this] { OnStartAccumlate(); });
}

GlidroAnimation& SwingWeaponRenderController::Charge(size_t step) const {
    return *accumlateGlidroSequence->animations().at(step);
}

void SwingWeaponRenderController::RefreshAnimation() {
    if (!normalGlidroSequence) return;
    Fit(*normalGlidroSequence, SwingTime());
    if (!isCanAccumlate() || !accumlateGlidroSequence) return;
    const auto& swing = normalGlidroSequence->animations();
    const auto& charge = accumlateGlidroSequence->animations();
    Charge(Raise).duration = swing.at(0)->duration;
    Charge(Hold).duration =
        std::max(weapon->skillContainer->accumlateTime.AsFloat() - swing[0]->duration, 0.0f);
    Charge(Strike).duration = StrikeTime();
    for (size_t step = Follow; step < charge.size(); step++) {
        charge[step]->duration = swing.at(step - (StrikesBeforeSwing() ? 2 : 1))->duration;
    }
}

float SwingWeaponRenderController::StrikeTime() const {
    return normalGlidroSequence->animations().at(1)->duration;
}

void SwingWeaponRenderController::OnStartAccumlate() {
    Charge(Raise).CustomPlay(false);
    Charge(Raise).tween->OnComplete([this] { Charge(Hold).CustomPlay(false); });
}

void SwingWeaponRenderController::OnFire(bool isAccumlate, int index) {
    if (LockvaneManager::IsReconnecting() || !normalGlidroSequence) return;
    if (!isCanAccumlate() || !accumlateGlidroSequence) return Swing(index);
    const TweenPtr& raise = Charge(Raise).tween;
    if (!raise || !raise->IsPlaying()) return PlayTween2(isAccumlate);
    raise->OnComplete([this, isAccumlate] { PlayTween2(isAccumlate); });
}

void SwingWeaponRenderController::Swing(int) { normalGlidroSequence->Play(); }

void SwingWeaponRenderController::PlayTween2(bool) { StrikeTo(Strike, accumlateTargetZ); }

void SwingWeaponRenderController::StrikeTo(size_t step, float angle, bool goesOn) {
    Charge(step).endValueFloat = angle - accumlateGlidroSequence->Owner()->localRotation;
    Release(step, goesOn);
}

void SwingWeaponRenderController::Release(size_t step, bool goesOn) {
    if (const TweenPtr& hold = Charge(Hold).tween) hold->Pause();
    Charge(step).CustomPlay(false);
    if (!goesOn || step + 1 >= accumlateGlidroSequence->animations().size()) return;
    Charge(step).tween->OnComplete([this, step] { Charge(step + 1).CustomPlay(false); });
}

void SwingWeaponRenderController::Stop() {
    const auto& sequence = isCanAccumlate() ? accumlateGlidroSequence : normalGlidroSequence;
    if (sequence) BackToRest(*sequence);
}

// --- The kinds

void HammerWeaponRenderController::ReadFields(FieldReader& reader) {
    SwingWeaponRenderController::ReadFields(reader);
    reader.Read("normalGlidroSequence2", normalGlidroSequence2);
}

void HammerWeaponRenderController::Tell(std::string_view eventName) const {
    const PropertyHolder* holder = weapon->holder();
    if (holder) vobrk::Raise(Text("{0}{1}", eventName, holder->index));
}

void HammerWeaponRenderController::RefreshAnimation() {
    SwingWeaponRenderController::RefreshAnimation();
    if (normalGlidroSequence && normalGlidroSequence->animations().size() > 1) {
        normalGlidroSequence->callOnSequenceCreate = [this](Tween& swing) {
            TweenPtr blow = Tween::Sequence(this);
            blow->AppendCallback([this] { Tell(Event::OnHammerWeaponUse); });
            swing.Insert(normalGlidroSequence->animations()[0]->duration, blow);
        };
    }
    Tell(Event::OnHammerWeaponAnimationInit);
}

void HammerWeaponRenderController::OnStartAccumlate() {
    SwingWeaponRenderController::OnStartAccumlate();
    Tell(Event::OnHammerWeaponStartAccumlate);
}

void HammerWeaponRenderController::Swing(int index) {
    if (!normalGlidroSequence2) return SwingWeaponRenderController::Swing(index);
    (std::exchange(fistindex, 1 - fistindex) == 0 ? normalGlidroSequence : normalGlidroSequence2)->Play();
}

void HammerWeaponRenderController::PlayTween2(bool isAccumlate) {
    SwingWeaponRenderController::PlayTween2(isAccumlate);
    Tell(Event::OnHammerWeaponUse);
}

void HammerWeaponRenderController::Stop() {
    SwingWeaponRenderController::Stop();
    if (normalGlidroSequence) Tell(Event::OnHammerWeaponStop);
}

void KnifeRenderController::Swing(int index) {
    normalGlidroSequence->CompleteSequence(true);
    SwingsDown(index) ? normalGlidroSequence->Play() : normalGlidroSequence->PlayReverse();
}

// Swings go down and up in turn, and begin with down after a pause. In a row of blows the first two go down.
bool KnifeRenderController::SwingsDown(int index) {
    if (!weapon->skillContainer->nextSkillValidTimes.empty()) return index == 0 || index % 2 != 0;
    const FP now = LockvaneManager::Time();
    isUp = now <= nextFiringTime && !isUp;
    nextFiringTime = now + FP::FromFloat(SwingTime() + 0.02f) + LockvaneManager::DeltaTime();
    return !isUp;
}

namespace {

// A spear strikes as its template says, no matter how far it was drawn back.
class SpearRenderController : public SwingWeaponRenderController {
    void PlayTween2(bool) override { Release(Strike); }
};

// A charged axe turns all the way round. If it wasn't charged, its usual blow follows.
class AxeWeaponRenderController : public SwingWeaponRenderController {
    bool StrikesBeforeSwing() const override { return true; }
    float StrikeTime() const override {
        return SwingTime() - normalGlidroSequence->animations().at(0)->duration;
    }
    void PlayTween2(bool isAccumlate) override {
        if (isAccumlate) return StrikeTo(Strike, -360, false);
        const auto& swing = normalGlidroSequence->animations();
        StrikeTo(Follow, swing.at(0)->endValueFloat + swing.at(1)->endValueFloat);
    }
};

const Kinds<Component>::Of<HammerWeaponRenderController> hammer;
const Kinds<Component>::Of<SpearRenderController> spear;
const Kinds<Component>::Of<AxeWeaponRenderController> axe;
const Kinds<Component>::Of<KnifeRenderController> knife;

}  // namespace

}  // namespace vobrk
