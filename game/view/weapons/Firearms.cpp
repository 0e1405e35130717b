// Weapons that recoil with each shot.
#include "engine/base/Kinds.h"
#include "engine/ui/parts/GlidroAnimation.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/view/parts/Animator.h"
#include "engine/world/FieldReader.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillConditions.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/config/tables/Skills.h"
#include "game/core/OrvelTimerManager.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/view/weapons/BaseWeaponRenderController.h"

namespace vobrk {

namespace {

// The time from the trigger to the shot.
float EffectDelay(const BaseWeapon& weapon) {
    return SkillContainer::GetDelayTime(weapon.skillContainer->skills).AsFloat();
}

// Shows how the weapon is reloaded, on an extra object. The first two steps open the weapon. The others begin
// at the same time, each after its delay, and close it when the magazine is nearly full.
class Firearm : public BaseWeaponRenderController {
public:
    void OnSyncedStart() override {
        BaseWeaponRenderController::OnSyncedStart();
        BulletNumSkillCondition* magazine = weapon->skillContainer->bulletNumSkillCondition;
        if (!reloadGlidroSequence || !magazine) return;
        magazine->onReload.Add(On(this, &Firearm::StartReload));
        magazine->onStopReload.Add(On(this, &Firearm::EndReload));
    }

protected:
    // reloadGlidroSequence, reloadUpGlidroSequence
    void ReadFields(FieldReader& reader) override {
        BaseWeaponRenderController::ReadFields(reader);
        reader.Read("reloadGlidroSequence", reloadGlidroSequence);
        reader.Read("reloadUpGlidroSequence", reloadUpGlidroSequence);
    }
    void Awake() override {
        BaseWeaponRenderController::Awake();
        if (reloadGlidroSequence) SetReload();
    }
    virtual const Ref<GlidroSequence>& Recoil() const = 0;  // its object is hidden during a reload

private:
    static constexpr float ShortestReload = 0.75f;  // a shorter reload only opens and closes the weapon

    GlidroAnimation& Step(size_t index) const { return *reloadGlidroSequence->animations().at(index); }

    void SetReload() {
        ShowReload(false);
        CopyPicture(*reloadGlidroSequence->Owner());
        const float openAngle = -(Step(2).endValueFloat + Step(3).endValueFloat);
        Step(1).onComplete.Add(Listener<>([this, openAngle] {
            reloadGlidroSequence->Owner()->localRotation = openAngle;
            SetOpen(true);
        }));
        Step(2).onStart.Add(Listener<>([this] {
            if (reloadUpGlidroSequence) {
                reloadUpGlidroSequence->Owner()->localPosition.y = 0.1f;
                reloadUpGlidroSequence->Play();
            }
            SetOpen(false);
        }));
        Step(3).onComplete.Add(Listener<>([this] { ShowReload(false); }));
    }

    void StartReload() {
        if (LockvaneManager::IsReconnecting()) return;
        ShowReload(true);
        const float seconds = weapon->skillContainer->bulletNumSkillCondition->reloadTime.AsFloat();
        if (seconds < ShortestReload) {
            SetOpen(true);
            reloadTimerIndex = OrvelTimerManager::Instance()->SetTimer(
                [this] {
                    SetOpen(false);
                    ShowReload(false);
                },
                seconds, 1, 0, this);
            return;
        }
        float closing = 0;
        const auto& steps = reloadGlidroSequence->animations();
        for (size_t i = 2; i < steps.size(); i++) closing += steps[i]->duration;
        Step(2).delay = seconds - closing;
        Step(3).delay = Step(2).delay + Step(2).duration;
        reloadGlidroSequence->Play();
    }

    void EndReload() {
        SetOpen(false);
        BackToRest(*reloadGlidroSequence);
        if (reloadUpGlidroSequence) reloadUpGlidroSequence->Owner()->localPosition = {};
        ShowReload(false);
        OrvelTimerManager::Instance()->RemoveTimer(std::exchange(reloadTimerIndex, -1));
    }

    void ShowReload(bool isReloading) {
        reloadGlidroSequence->Owner()->SetActive(isReloading);
        if (Recoil()) Recoil()->Owner()->SetActive(!isReloading);
    }
    void SetOpen(bool isOpen) {
        static const int param = Animator::StringToId("param");
        if (auto* animator = reloadGlidroSequence->GetComponent<Animator>())
            animator->SetInteger(param, isOpen);
    }

    Ref<GlidroSequence> reloadGlidroSequence, reloadUpGlidroSequence;
    int reloadTimerIndex = -1;
};

class PistolWeaponRenderController : public Firearm {
public:
    void RefreshAnimation() override {
        if (!normalGlidroSequence) return;
        const float delay = EffectDelay(*weapon);
        normalGlidroSequence->delayTime = delay;
        Fit(*normalGlidroSequence, SwingTime(delay));
    }
    void Stop() override {
        if (normalGlidroSequence) BackToRest(*normalGlidroSequence);
    }

protected:
    // normalGlidroSequence
    void ReadFields(FieldReader& reader) override {
        Firearm::ReadFields(reader);
        reader.Read("normalGlidroSequence", normalGlidroSequence);
    }
    void OnFire(bool, int) override {
        if (normalGlidroSequence && !LockvaneManager::IsReconnecting()) normalGlidroSequence->Play();
    }
    const Ref<GlidroSequence>& Recoil() const override { return normalGlidroSequence; }

private:
    Ref<GlidroSequence> normalGlidroSequence;
};
const Kinds<Component>::Of<PistolWeaponRenderController> pistol;

// Turns and is pushed back by each shot, also by each shot of a burst.
class RifleWeaponRenderController : public Firearm {
public:
    void RefreshAnimation() override {
        if (!normalRotateGlidroSequence || !normalMoveGlidroSequence) return;
        const SkillContainer& attack = *weapon->skillContainer;
        const auto& skills = attack.skills.empty() ? attack.accumlateSkills : attack.skills;
        if (skills.empty()) return;
        const SkillConfigRow& row = *skills[0]->skillRow;
        if (!row.ExtraSkill.empty() && specialRotateGlidroSequence && specialMoveGlidroSequence) {
            if (!specialRotateSeq) BuildBurst(row.ExtraSkillDelayTime);
            return;
        }
        Fit(*normalRotateGlidroSequence, SwingTime());
        const auto& turns = normalRotateGlidroSequence->animations();
        const auto& pushes = normalMoveGlidroSequence->animations();
        for (size_t i = 0; i < turns.size() && i < pushes.size(); i++) {
            pushes[i]->duration = turns[i]->duration;
        }
        normalMoveGlidroSequence->setAutoSkill = false;
        normalMoveGlidroSequence->KillSequnce(true);
    }

protected:
    // normalRotateGlidroSequence, normalMoveGlidroSequence; special… are for bursts: one shot, then the way
    // back
    void ReadFields(FieldReader& reader) override {
        Firearm::ReadFields(reader);
        reader.Read("normalRotateGlidroSequence", normalRotateGlidroSequence);
        reader.Read("normalMoveGlidroSequence", normalMoveGlidroSequence);
        reader.Read("specialRotateGlidroSequence", specialRotateGlidroSequence);
        reader.Read("specialMoveGlidroSequence", specialMoveGlidroSequence);
    }
    void OnFire(bool, int) override {
        if (LockvaneManager::IsReconnecting()) return;
        if (specialRotateSeq) {
            for (const TweenPtr& burst : {specialRotateSeq, specialMoveSeq}) {
                burst->Rewind();
                burst->Play();
            }
            return;
        }
        if (normalRotateGlidroSequence) normalRotateGlidroSequence->Play();
        if (normalMoveGlidroSequence) normalMoveGlidroSequence->Play();
    }
    const Ref<GlidroSequence>& Recoil() const override { return normalRotateGlidroSequence; }

private:
    void BuildBurst(const std::vector<int>& delays) {
        const auto& turns = specialRotateGlidroSequence->animations();
        const auto& pushes = specialMoveGlidroSequence->animations();
        specialRotateSeq = Tween::Sequence(this);
        specialMoveSeq = Tween::Sequence(this);
        int last = 0;
        for (int delay : delays) {
            const float gap = static_cast<float>(delay - std::exchange(last, delay)) / 1000;
            turns.at(0)->duration = pushes.at(0)->duration = gap;
            specialRotateSeq->Append(turns[0]->CreateTween());
            specialMoveSeq->Append(pushes[0]->CreateTween());
        }
        turns.at(1)->endValueFloat = -static_cast<float>(delays.size()) * turns[0]->endValueFloat;
        specialRotateSeq->Append(turns[1]->CreateTween());
        specialMoveSeq->Append(pushes.at(1)->CreateTween());
        for (const TweenPtr& burst : {specialRotateSeq, specialMoveSeq}) {
            burst->SetAutoKill(false)->Pause();
        }
    }

    Ref<GlidroSequence> normalRotateGlidroSequence, normalMoveGlidroSequence;
    Ref<GlidroSequence> specialRotateGlidroSequence, specialMoveGlidroSequence;
    TweenPtr specialRotateSeq, specialMoveSeq;
};
const Kinds<Component>::Of<RifleWeaponRenderController> rifle;

// Kicks up, and is then pumped before it comes to rest.
class ShotgunWeaponRenderController : public Firearm {
public:
    void RefreshAnimation() override {
        if (!rotationSequence || !moveSequence) return;
        const float delay = EffectDelay(*weapon);
        Fit(*rotationSequence, SwingTime(delay));
        rotationSequence->delayTime = delay;
        const auto& turns = rotationSequence->animations();
        const auto& pumps = moveSequence->animations();
        const float pumping = turns.at(2)->duration / 2;
        pumps.at(0)->duration = pumping * 3 / 5;
        pumps.at(1)->duration = pumping * 2 / 5;
        moveSequence->delayTime = delay + turns[0]->duration + turns[1]->duration;
        moveSequence->setAutoSkill = false;
        moveSequence->KillSequnce(true);
    }
    void Stop() override {
        if (!rotationSequence || !moveSequence) return;
        BackToRest(*rotationSequence);
        BackToRest(*moveSequence);
    }

protected:
    // rotationSequence (three steps), moveSequence (two)
    void ReadFields(FieldReader& reader) override {
        Firearm::ReadFields(reader);
        reader.Read("rotationSequence", rotationSequence);
        reader.Read("moveSequence", moveSequence);
    }
    void OnFire(bool, int) override {
        if (LockvaneManager::IsReconnecting()) return;
        if (rotationSequence) rotationSequence->Play();
        if (moveSequence) moveSequence->Play();
    }
    const Ref<GlidroSequence>& Recoil() const override { return rotationSequence; }

private:
    Ref<GlidroSequence> rotationSequence, moveSequence;
};
const Kinds<Component>::Of<ShotgunWeaponRenderController> shotgun;

}  // namespace

}  // namespace vobrk
