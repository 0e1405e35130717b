// How traps and damage areas look.
#include "engine/base/AlsoCall.h"
#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/battle/damage/Health.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/ComponentUtils.h"
#include "game/core/IPoolObj.h"
#include "game/level/traps/BaseTrap.h"
#include "game/level/traps/DamageArea.h"
#include "game/view/characters/AnimatorClips.h"
#include "game/view/characters/AnimatorParamName.h"

namespace vobrk {

namespace {

float SecondsOf(int milliseconds) { return static_cast<float>(milliseconds) / 1000; }

// Hides a trap when it breaks.
class TrapRenderController : public Component {
protected:
    void Awake() override {
        trap = GetComponent<BaseTrap>();
        AlsoCall(trap->onSyncedStart, [this] { ShowStart(); });
        AlsoCall(trap->onDestroy, [this] {
            for (auto* sprite : Owner()->GetComponentsInChildren<SpriteRenderer>(true))
                sprite->SetEnabled(false);
        });
    }
    virtual void ShowStart() {}

    BaseTrap* trap = nullptr;
};
const Kinds<Component>::Of<TrapRenderController> trapLook;

// Shows another picture for each point of health that is lost.
class AnimatorTrapRenderController : public TrapRenderController {
    void ShowStart() override {
        auto* animator = Owner()->GetComponentInChildren<Animator>(true);
        WallHealth* health = trap->wallHealth;
        if (!animator || !health) return;
        const std::string clip = std::to_string(health->row->MaxHp);
        Utils::SetAnimatorClipPlayTime(*animator, clip + "Speed", SecondsOf(health->row->DestroyLastTime),
                                       clip);
        health->onHurt.Add(Listener<DamageParam, int>([health, animator](const DamageParam&, int) {
            animator->SetInteger(AnimatorParamName::param, health->row->MaxHp - health->curHP());
        }));
    }
};
const Kinds<Component>::Of<AnimatorTrapRenderController> animatorTrapLook;

// A trap that comes out and goes in again. Each of its skills has an animator with the clips 0 to 4: waiting,
// coming out, staying out, going in, resting.
class KeepSkillHolderTrapRenderController : public TrapRenderController {
    void Awake() override {
        TrapRenderController::Awake();
        animatorArray = Owner()->GetComponentsInChildren<Animator>(true);
        AlsoCall(trap->onKeepSkillHolderStateChangeAction,
                 [this](int entry, BaseTrap::KeepSkillHolderState state) {
                     if (entry < static_cast<int>(animatorArray.size()))
                         animatorArray[entry]->SetInteger(AnimatorParamName::param, static_cast<int>(state));
                 });
    }
    void ShowStart() override {
        const std::vector<int>& times = trap->row->KeepSkillHolderUseParam;
        for (size_t i = 0; i < times.size(); i++) {
            if (i % 6 == 5 || i / 6 >= animatorArray.size()) continue;
            const std::string clip = std::to_string(i % 6);
            Utils::SetAnimatorClipPlayTime(*animatorArray[i / 6], clip + "Speed", SecondsOf(times[i]), clip);
        }
    }

    std::vector<Animator*> animatorArray;
};
const Kinds<Component>::Of<KeepSkillHolderTrapRenderController> keepSkillHolderTrapLook;

// Flinches when it is hit, and has an animation for breaking.
class TrapDestroyRenderController : public TrapRenderController {
    void ReadFields(FieldReader& reader) override { reader.Read("animator", animator); }
    void ShowStart() override {
        WallHealth* health = trap->wallHealth;
        if (!animator || !health) return;
        Utils::SetAnimatorClipPlayTime(*animator, "onHpZeroSpeed", SecondsOf(health->row->DestroyLastTime),
                                       "OnHpZero");
        health->onHurt.Add(Listener<DamageParam, int>(
            [this](const DamageParam&, int) { animator->SetTrigger(AnimatorParamName::beHit); }));
        health->onHpZero.Add(Listener<>([this] { animator->SetTrigger(AnimatorParamName::onHpZero); }));
    }

    Ref<Animator> animator;
};
const Kinds<Component>::Of<TrapDestroyRenderController> trapDestroyLook;

// Shows the warning together with the places that will be safe, and then the strike.
class DamageAreaRenderController : public Component, public IPoolObj {
public:
    void PoolStartImmediately() override {}
    void PoolStart() override { Show(false, -1, -1); }
    void ResetObj() override {}

protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("warning", damageAreawarnigObject);
        reader.Read("effects", effectObject);
    }
    void Awake() override {
        for (SceneObject* group : Utils::FindComponentArray<SceneObject>(Owner(), "SafeAreaGroup", -1))
            safeAreaWarnigObjects.emplace_back(group);
        auto* area = GetComponent<DamageArea>();
        area->onWarning = [this](int group) { Show(true, group, -1); };
        area->onDamage = [this](int group) { Show(false, -1, group); };
    }

private:
    void Show(bool isWarning, int safeGroup, int effect) {
        if (damageAreawarnigObject) damageAreawarnigObject->SetActive(isWarning);
        ShowOnly(safeAreaWarnigObjects, safeGroup);
        ShowOnly(effectObject, effect);
    }
    static void ShowOnly(const std::vector<Ref<SceneObject>>& objects, int index) {
        for (int i = 0; i < static_cast<int>(objects.size()); i++) {
            if (objects[i]) objects[i]->SetActive(i == index);
        }
    }

    Ref<SceneObject> damageAreawarnigObject;
    std::vector<Ref<SceneObject>> safeAreaWarnigObjects, effectObject;
};
const Kinds<Component>::Of<DamageAreaRenderController> damageAreaLook;

}  // namespace

}  // namespace vobrk
