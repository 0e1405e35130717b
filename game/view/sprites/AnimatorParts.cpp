// Small parts beside an animator, and one that switches an object on later.
#include "engine/base/Kinds.h"
#include "engine/base/LocalRandom.h"
#include "engine/base/Routine.h"
#include "engine/view/parts/Animator.h"
#include "engine/world/FieldReader.h"
#include "game/core/OrvelTimerManager.h"
#include "game/view/sprites/SaveAnimatorParam.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SaveAnimatorParam> saveAnimatorParam;

// Lets an animator begin at a random moment and run at a random speed, so that neighbours differ. -1 means no
// random value. Without a time the animator stands still.
class RandomAnimatorBeginTimeAndSpeed : public Component {
protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("minTime", minTime);
        reader.Read("maxTime", maxTime);
        reader.Read("minSpeed", minSpeed);
        reader.Read("maxSpeed", maxSpeed);
    }
    void Start() override {
        auto* animator = GetComponent<Animator>();
        animator->SetEnabled(false);
        if (minTime != -1) {
            OrvelTimerManager::Instance()->SetTimer([animator] { animator->SetEnabled(true); },
                                                    LocalRandom::Range(minTime, maxTime), 1, 0, this);
        }
        if (minSpeed != -1) animator->speed = LocalRandom::Range(minSpeed, maxSpeed);
    }

private:
    float minTime = -1, maxTime = -1, minSpeed = -1, maxSpeed = -1;
};
const Kinds<Component>::Of<RandomAnimatorBeginTimeAndSpeed> randomAnimator;

class DelayActive : public Component {
protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("delayActiveObj", delayActiveObj);
        reader.Read("delayActiveTime", delayActiveTime);
    }
    void Awake() override {
        delayActiveObj->SetActive(false);
        StartRoutine(Wait());
    }

private:
    Routine Wait() {
        co_await Seconds(delayActiveTime);
        if (delayActiveObj) delayActiveObj->SetActive(true);
    }

    Ref<SceneObject> delayActiveObj;
    float delayActiveTime = 0;
};
const Kinds<Component>::Of<DelayActive> delayActive;

}  // namespace

void SaveAnimatorParam::SaveParam() {
    auto* animator = GetComponent<Animator>();
    saveParamDic.clear();
    if (!animator->Controller()) return;
    for (auto& parameter : animator->Controller()->Parameters()) {
        if (parameter.kind != AnimatorController::Kind::Trigger)
            saveParamDic[parameter.id] = animator->GetFloat(parameter.id);
    }
}

void SaveAnimatorParam::ReadFields(FieldReader& reader) {
    reader.Read("autoSaveWhenDisable", autoSaveWhenDisable);
}

void SaveAnimatorParam::OnEnable() {
    auto* animator = GetComponent<Animator>();
    for (auto& [id, value] : saveParamDic) animator->SetFloat(id, value);
}

void SaveAnimatorParam::OnDisable() {
    if (autoSaveWhenDisable) SaveParam();
}

}  // namespace vobrk
