// Beams of chain bullets, and the bolt of lightning.
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/base/LocalRandom.h"
#include "engine/view/parts/LineRenderer.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/ChainBullet.h"
#include "game/abilities/bullets/ChainLightningBullet.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/LockvaneExtensions.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/view/effects/EffectTransparency.h"
#include "game/view/effects/ViewObjects.h"
#include "game/view/skins/BaseSkinController.h"
#include "game/view/weapons/BaseBulletRenderController.h"

namespace vobrk {

namespace {

// Stretches the sprite of each beam between its ends, and shows a glow where the beam begins.
class ChainBulletRenderController : public BaseBulletRenderController {
public:
    void OnSyncedStart() override {  // the glows stay as long as the beams
        for (SpriteRenderer* beam : Sprites())
            if (beam) EffectTransparency::ShowAndHideEffect(chainBullet->holder1.Get(), *beam->Owner());
    }
    void ResetObj() override {
        for (Beam& beam : beams) ViewObjects::ReturnGameObject(std::exchange(beam.muzzle, nullptr).Get());
        impactTimes.clear();
    }

protected:
    void Awake() override {
        BaseBulletRenderController::Awake();
        chainBullet = dynamic_cast<ChainBullet*>(bullet);
        if (!chainBullet) return Log::Error("ChainBullet子弹脚本错误");
        chainBullet->onChildHit = [this](FastPhysicsItem& item, const LvVector2& place, int child) {
            Hit(item, place, child);
        };
        InitSkinController();
    }
    void OnDisable() override {
        for (Beam& beam : beams) {
            if (beam.muzzle) beam.muzzle->SetActive(false);
        }
    }

    void LateUpdate() override {
        if (!chainBullet) return;
        beams.resize(chainBullet->childBullets.size() + 1);
        for (size_t i = 0; i < chainBullet->childBullets.size(); i++) {
            const ChainBullet::ChildBullet& child = chainBullet->childBullets[i];
            const PropertyHolder* target = child.hasTarget ? child.targetHolder.Get() : nullptr;
            const Vector2 from = Origin(), to = target ? target->Owner()->Position() + lift : from;
            Show(child, beams[i], target, from, to, Growth(child));
        }
        const ChainBullet::ChildBullet& standIn = chainBullet->defaultBullet;
        if (!standIn.transform) return;
        const float length = standIn.physicsTrigger->size.x.AsFloat(),
                    angle = standIn.transform->rotation().AsFloat();
        const Vector2 way = Affine::Of({}, angle) * Vector2{length, 0};
        Show(standIn, beams.back(), !standIn.physicsTrigger->isDisable, Origin(), Origin() + way, 0);
    }

private:
    static constexpr Vector2 lift{0, HandHeight};
    static constexpr float growthOfEffects = 0.3f;

    struct Beam {
        LifeRef<SceneObject> muzzle;
        bool isMuzzleSeen = false;  // false if the player's settings hide it
        float height = 0;           // from the template
    };

    void InitSkinController() const {
        auto* skin = GetComponent<BaseSkinController>();
        if (!skin) return;
        skin->spriteRendererArray.clear();
        skin->animatorArray.clear();
        for (SpriteRenderer* beam : Sprites()) {
            skin->spriteRendererArray.emplace_back(beam);
            skin->animatorArray.emplace_back(beam ? beam->GetComponent<Animator>() : nullptr);
        }
    }

    // The sprites of all beams, and at the end that of the beam shown without a target.
    std::vector<SpriteRenderer*> Sprites() const {
        std::vector<SpriteRenderer*> sprites;
        auto add = [&](const ChainBullet::ChildBullet& child) {
            sprites.push_back(child.transform->Owner()->GetComponentInChildren<SpriteRenderer>(true));
        };
        for (auto& child : chainBullet->childBullets) add(child);
        if (chainBullet->defaultBullet.transform) add(chainBullet->defaultBullet);
        return sprites;
    }

    Vector2 Origin() const {
        const LvFollowTransform2D* follow = chainBullet->followTransform2D.Get();
        const bool isCarried = chainBullet->isFollowPlayer && follow;
        return (isCarried ? follow->Owner()->Position() : Owner()->Position()) + lift;
    }
    float Growth(const ChainBullet::ChildBullet& child) const {
        if (!chainBullet->isDamageMultiple) return 0;
        return (child.damageMultipleTime * chainBullet->sizeMultiple).AsFloat();
    }

    void Show(const ChainBullet::ChildBullet& child, Beam& beam, bool isShown, Vector2 from, Vector2 to,
              float growth) {
        SceneObject* object = child.transform->Owner();
        auto* sprite = object->GetComponentInChildren<SpriteRenderer>(true);
        if (!sprite) return;
        isShown = isShown && !chainBullet->isDestroy;
        sprite->SetEnabled(isShown);
        if (beam.muzzle) beam.muzzle->SetActive(isShown && beam.isMuzzleSeen);
        if (!isShown) return;

        const Vector2 way = to - from;
        const float length = std::hypot(way.x, way.y), degrees = std::atan2(way.y, way.x) * 57.29578f,
                    scale = chainBullet->scaleMul.AsFloat();
        if (beam.height == 0) beam.height = sprite->size.y;
        sprite->size = {length, beam.height * (scale + growth)};
        object->SetPosition(from);
        object->localRotation = degrees - object->Parent()->Rotation();
        sprite->Owner()->SetPosition((from + to) * 0.5f);

        if (!beam.muzzle) {
            beam.muzzle = ShowMuzzleFlash(from - lift);
            if (!beam.muzzle) return;
            beam.isMuzzleSeen = beam.muzzle->IsActive();
        }
        beam.muzzle->SetPosition(from);
        beam.muzzle->localRotation = degrees;
        const float size = scale + growth * growthOfEffects;
        beam.muzzle->localScale = {size, size};
    }

    // Shows one flash for each victim, even if several beams hit it.
    void Hit(FastPhysicsItem& item, const LvVector2& place, int childIndex) {
        auto* victim = item.customData.As<PropertyHolder>();
        if (!victim) return;
        const FP now = LockvaneManager::Time();
        auto [last, isNew] = impactTimes.insert({victim->index, now});
        if (!isNew && now - last->second <= chainBullet->HitDeltaTime()) return;
        last->second = now;
        const float growth = childIndex < 0 ? 0 : Growth(chainBullet->childBullets[childIndex]);
        ShowEffect(SerializeDataKey::ImpactEffectKey, LockvaneExtensions::ToVector2(place),
                   growth * growthOfEffects);
    }

    ChainBullet* chainBullet = nullptr;
    std::vector<Beam> beams;  // in the order of `Sprites`
    OrderedMap<int, FP> impactTimes;
};
const Kinds<Component>::Of<ChainBulletRenderController> chain;

// A jagged line through all victims. It is drawn in a new shape many times a second.
class ChainLightningBulletRenderController : public BaseBulletRenderController {
protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("pointsPerSegment", pointsPerSegment);
        reader.Read("jitterAmount", jitterAmount);
    }
    void Awake() override {
        BaseBulletRenderController::Awake();
        lineRenderer = Owner()->GetComponentInChildren<LineRenderer>(true);
        lightning = dynamic_cast<ChainLightningBullet*>(bullet);
        if (!lightning) return;
        lightning->onLeap = [this](FP seconds) {
            if (LockvaneManager::IsReconnecting()) return;
            timer = seconds.AsFloat();
            GenerateLightning();
        };
    }
    void ResetObj() override {
        timer = 0;
        if (lineRenderer) lineRenderer->points.clear();
    }
    void LateUpdate() override {
        BaseBulletRenderController::LateUpdate();
        if (timer <= 0) return;
        const float frame = static_cast<float>(World::Time().delta);
        timer -= frame;
        flashTimer += frame;
        if (flashTimer < flashInterval) return;
        flashTimer = 0;
        GenerateLightning();
    }

private:
    static constexpr float flashInterval = 0.05f;

    void GenerateLightning() {
        if (!lineRenderer || lightning->targets.empty()) return;
        std::vector<Vector2>& points = lineRenderer->points;
        // The bullet may be turned or scaled, so these points are converted.
        const Affine toLine = lineRenderer->Owner()->Place().Inverse();
        auto* data = GetComponent<SerializeData>();
        SceneObject* muzzle = data->FindObj<SceneObject>(SerializeDataKey::MuzzleFlashEffectPosKey);
        Vector2 from = (muzzle ? muzzle->Position() : Owner()->Position()) + Vector2{0, HandHeight};
        points = {toLine * from};
        for (auto& target : lightning->targets) {
            if (!target) continue;
            const Vector2 to = target->Owner()->Position() + Vector2{0, HandHeight};
            for (int i = 1; i <= pointsPerSegment; i++) {
                const float share = static_cast<float>(i) / static_cast<float>(pointsPerSegment);
                const float x = LocalRandom::Range(-jitterAmount, jitterAmount),
                            y = LocalRandom::Range(-jitterAmount, jitterAmount);
                points.push_back(toLine * (from + (to - from) * share +
                                           (i < pointsPerSegment ? Vector2{x, y} : Vector2())));
            }
            from = to;
        }
    }

    ChainLightningBullet* lightning = nullptr;
    LineRenderer* lineRenderer = nullptr;
    int pointsPerSegment = 10;
    float jitterAmount = 0.1f;
    float timer = 0, flashTimer = 0;
};
const Kinds<Component>::Of<ChainLightningBulletRenderController> lightning;

}  // namespace

}  // namespace vobrk
