#pragma once
#include <string>

#include "engine/world/SceneObject.h"
#include "game/battle/Looks.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

class BaseBullet;

// How a bullet looks: the flash at the muzzle, the trail, and the effect where it strikes. The flying picture
// is its child "Sprite".
class BaseBulletRenderController : public Component, public IBulletLook, public IPoolObj {
public:
    // Weapons and bullets are shown this far above their places.
    static constexpr float HandHeight = 0.5f;

    void OnInit() override {}
    void OnSyncedStart() override;
    void OnHit(const SceneObject* object, const LvVector2& place) override;
    void Show(bool isShow) override;

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override {}

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

    bool FliesRight() const;  // or straight up or down

    BaseBullet* bullet = nullptr;
    SceneObject* sprite = nullptr;  // the flying picture
    float height = HandHeight;      // above its place; 0: it lies on the ground
    bool standsUpright = false;     // lies on the ground, not turned by its owner's aim; true for all areas

    void LateUpdate() override;
    int UpdateOrder() const override { return 450; }  // after the bullet has moved

    // Null if there is no such effect, or if nothing is shown now.
    SceneObject* ShowEffect(std::string_view key, Vector2 place, float growth = 0) const;
    SceneObject* ShowMuzzleFlash(Vector2 place) const;

private:
    // The template of an effect, from the skin or else from the bullet's data.
    std::string EffectPath(std::string_view key) const;
    Vector2 Lead();

    Vector2 templateScale;
    Ref<SceneObject> trail;
    int32_t firstTick = 0;
    float lead = 0;  // in ticks
};

}  // namespace vobrk
