// The parts of which the templates of effects consist.
#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/Opacity.h"
#include "engine/view/parts/Renderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "game/battle/objects/CloneData.h"
#include "game/core/ComponentUtils.h"
#include "game/core/IPoolObj.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/view/effects/FollowEffect2.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

namespace {

// Returns its object to the pool after a while. In the last third of that time it fades, so that it doesn't
// vanish suddenly.
class AutoDestroy : public Component, public IPoolObj {
public:
    void PoolStartImmediately() override {}
    void PoolStart() override { Begin(delayDestroyTime); }
    void ResetObj() override { OrvelTimerManager::Instance()->RemoveTimer(std::exchange(timerIndex, -1)); }

protected:
    void ReadFields(FieldReader& reader) override { reader.Read("delayDestroyTime", delayDestroyTime); }
    void Awake() override {
        opacity = PluginUtils::GetOrAddComponent<Opacity>(Owner());
        PoolStart();
    }

    void Begin(float seconds) {
        length = seconds;
        end = World::Time().unscaledTime + seconds;
        opacity->alpha = 1;
        timerIndex = OrvelTimerManager::Instance()->SetTimer(
            [this] { ViewObjects::ReturnGameObject(Owner()); }, seconds, 1, 0, this);
    }

private:
    void Update() override {
        const double left = end - World::Time().unscaledTime;
        if (length > 0) opacity->alpha = std::clamp(3 * static_cast<float>(left) / length, 0.0f, 1.0f);
    }

    float delayDestroyTime = 1, length = 0;
    double end = 0;
    int timerIndex = -1;
    Opacity* opacity = nullptr;
};
const Kinds<Component>::Of<AutoDestroy> autoDestroy;

// Does the same when its animation has been shown.
class AutoDestroyWhenFinishAnimation : public AutoDestroy {
public:
    void PoolStart() override {
        auto* animator = Owner()->GetComponentInChildren<Animator>(true);
        const AnimatorController::Clip* clip = animator ? animator->Current() : nullptr;
        Begin(clip ? clip->length : 0);
    }
};
const Kinds<Component>::Of<AutoDestroyWhenFinishAnimation> autoDestroyWhenFinishAnimation;

// Creates another effect together with this one.
class AutoCreate : public Component, public IPoolObj, public ICloneObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* skill = dynamic_cast<const SkillCloneData*>(&data);
        if (!skill) return;
        scale = skill->scale.AsFloat();
        if (created) created->localScale = created->localScale * scale;
    }
    void PoolStartImmediately() override {}
    void PoolStart() override {
        auto* data = GetComponent<SerializeData>();
        const std::string* path = data ? data->FindValue(SerializeDataKey::AutoCreateKey) : nullptr;
        if (!path || path->empty()) return;
        created = ViewObjects::LoadSyncAndInstantiate(*path, Owner()->Position(), 0, GameObjectType::Effect);
    }
    void ResetObj() override {
        created = nullptr;
        scale = 1;
    }

protected:
    // A new effect does this only here: earlier it isn't in its place and may not know its skill.
    void Start() override {
        PoolStart();
        if (created) created->localScale = created->localScale * scale;
    }

private:
    Ref<SceneObject> created;
    float scale = 1;
};
const Kinds<Component>::Of<AutoCreate> autoCreate;

// Creates another effect when this one ends.
class AutoCreateWhenDestroy : public Component, public IPoolObj {
public:
    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override {
        auto* data = GetComponent<SerializeData>();
        const std::string* path =
            data ? data->FindValue(SerializeDataKey::AutoCreateWhenDestroyKey) : nullptr;
        if (path && !path->empty()) ViewObjects::LoadSyncAndInstantiate(*path, Owner()->Position());
    }
};
const Kinds<Component>::Of<AutoCreateWhenDestroy> autoCreateWhenDestroy;

// Follows another object.
class FollowEffect2 : public Component, public ICloneObj, public IPoolObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* record = dynamic_cast<const FollowEffect2CloneData*>(&data);
        if (!record) return;
        followTra = record->followTra.Get();
        offset = record->offset;
    }
    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override { followTra = nullptr; }

protected:
    void OnEnable() override { Follow(); }

private:
    void Update() override { Follow(); }
    void Follow() {
        if (followTra) Owner()->SetPosition(followTra->Position() + offset);
    }

    LifeRef<SceneObject> followTra;
    Vector2 offset;
};
const Kinds<Component>::Of<FollowEffect2> followEffect2;

// Moves one number of its material towards another value, while the battle's time passes.
class MaterialEffectController : public Component {
protected:
    // duration, propertyName, formValue, toValue
    void ReadFields(FieldReader& reader) override {
        reader.Read("duration", duration);
        reader.Read("propertyName", propertyName);
        reader.Read("formValue", formValue);
        reader.Read("toValue", toValue);
        if (duration <= 0) reader.Fail("a duration above 0 expected");
        if (!Shading().Find(propertyName)) reader.Fail("there is no shading " + propertyName);
    }
    void OnEnable() override {
        endTime = LockvaneManager::Time().AsFloat() + duration;
        Show(0);
    }

private:
    void Update() override {
        Show(std::min(1 - (endTime - LockvaneManager::Time().AsFloat()) / duration, 1.0f));
    }
    void Show(float share) {
        auto* renderer = GetComponent<Renderer>();
        if (renderer) *renderer->OwnShading().Find(propertyName) = formValue + (toValue - formValue) * share;
    }

    float duration = 1, formValue = 0, toValue = 1;
    std::string propertyName;
    float endTime = 0;
};
const Kinds<Component>::Of<MaterialEffectController> materialEffect;

}  // namespace

}  // namespace vobrk
