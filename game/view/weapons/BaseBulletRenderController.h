#pragma once
#include <string>

#include "engine/world/SceneObject.h"
#include "game/battle/Looks.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

class BaseBullet;

// A bullet's flash at the muzzle, its trail, and the effect where it strikes. What flies is its child
// "Sprite".
class BaseBulletRenderController : public Component, public IBulletLook, public IPoolObj {
public:
    // Weapons and what they shoot are shown so far above their places.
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
    SceneObject* sprite = nullptr;  // what flies
    float height = HandHeight;      // so far above its place; 0: it lies on the ground
    bool standsUpright = false;     // on the ground, whichever way its owner looked; areas all do

    void LateUpdate() override;
    int UpdateOrder() const override { return 450; }  // when it has flown on

    // None: it has no such effect, or nothing is shown now.
    SceneObject* ShowEffect(std::string_view key, Vector2 place, float growth = 0) const;
    SceneObject* ShowMuzzleFlash(Vector2 place) const;

private:
    // The template of its flash at the muzzle or where it strikes, as its skin or its data have it.
    std::string EffectPath(std::string_view key) const;
    Vector2 Lead();

    Vector2 templateScale;
    Ref<SceneObject> trail;
    int32_t firstTick = 0;
    float lead = 0;  // in ticks
};

}  // namespace vobrk
