#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/core/Angles.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/view/sprites/IListSet.h"
#include "game/view/weapons/BaseWeaponRenderController.h"

namespace vobrk {

namespace {

// Shows how far the string is drawn while the bow charges, and for a moment after a shot.
class BowWeaponRenderController : public BaseWeaponRenderController {
public:
    void RefreshAnimation() override {
        const SkillContainer& attack = *weapon->skillContainer;
        if (attack.skills.empty() || !attack.skills[0]->baseDamage) return;
        waitTime = attack.skills[0]->baseDamage->damageParam.damageDelayTime.AsFloat();
    }
    void Stop() override { nextNormalTime = 0; }

protected:
    // arrowRender and lineRender (both with an IListSet), normalLineObj (the string at rest),
    // isNeedRotateArrow
    void ReadFields(FieldReader& reader) override {
        BaseWeaponRenderController::ReadFields(reader);
        reader.Read("arrowRender", arrowTra);
        reader.Read("lineRender", lineTra);
        reader.Read("normalLineObj", normalLineObj);
        reader.Read("isNeedRotateArrow", isNeedRotateArrow);
    }
    void Awake() override {
        BaseWeaponRenderController::Awake();
        if (arrowTra) baseArrowLocalScale = arrowTra->localScale;
        ShowDrawn(false);
    }
    void OnFire(bool isAccumlate, int) override {
        nextNormalTime = Now() + waitTime;
        if (isAccumlate || LockvaneManager::IsReconnecting()) return;
        ShowDrawn(true);
        SetStep(1);
    }

private:
    static double Now() { return World::Time().sinceSceneLoaded; }

    void LateUpdate() override {
        BaseWeaponRenderController::LateUpdate();
        if (Now() < nextNormalTime) return;
        const SkillContainer& attack = *weapon->skillContainer;
        const bool isDrawn = weapon->holder() && attack.isAccumlating();
        ShowDrawn(isDrawn);
        if (!isDrawn) return;
        const FP passed = LockvaneManager::Time() - attack.accumalteBeginTime;
        SetStep(Utils::CalculateProgess(passed.AsFloat(), attack.accumlateTime.AsFloat(), Steps()));
    }

    int Steps() const {
        for (const auto& part : {lineTra, arrowTra}) {
            if (auto* list = part ? part->GetComponent<IListSet>() : nullptr) return list->listCount();
        }
        return 1;
    }
    void SetStep(int step) {
        for (const auto& part : {lineTra, arrowTra}) {
            auto* list = part ? part->GetComponent<IListSet>() : nullptr;
            if (list) list->Set(std::min(step, list->listCount() - 1));
        }
        if (!arrowTra || !isNeedRotateArrow) return;
        const float angle = Utils::NormalDegree(arrowTra->Rotation());
        const bool isRight = angle >= -90 && angle <= 90;
        arrowTra->localScale = {baseArrowLocalScale.x, baseArrowLocalScale.y * (isRight ? 1.0f : -1.0f)};
    }
    void ShowDrawn(bool isDrawn) {
        if (arrowTra) arrowTra->SetActive(isDrawn);
        if (lineTra) lineTra->SetActive(isDrawn);
        if (normalLineObj) normalLineObj->SetActive(!isDrawn);
    }

    Ref<SceneObject> arrowTra, lineTra, normalLineObj;
    bool isNeedRotateArrow = false;
    Vector2 baseArrowLocalScale;
    float waitTime = 0;
    double nextNormalTime = 0;  // until then it looks as it did when it shot
};
const Kinds<Component>::Of<BowWeaponRenderController> registered;

}  // namespace

}  // namespace vobrk
