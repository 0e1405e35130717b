#pragma once
#include <vector>

#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "game/battle/objects/CloneData.h"
#include "game/config/tables/Skins.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

// Shows its object in the skin of the player who made it. Each kind reads other columns of the skin's row.
// The sprites and animators listed there replace those of the template, in this order.
class BaseSkinController : public Component, public ICloneObj, public IPoolObj, public ISkinHolder {
public:
    std::vector<Ref<SpriteRenderer>> spriteRendererArray;
    std::vector<Ref<Animator>> animatorArray;

    void Init(const BaseCloneData& baseCloneData) override;

    // The effects that a bullet shows instead of its template's; empty: the template's.
    virtual std::string BulletMuzzleFlashObjPath() const {
        return skinRow ? skinRow->BulletMuzzleFlashObjPath : "";
    }
    virtual std::string BulletHitObjPath() const { return skinRow ? skinRow->BulletHitObjPath : ""; }

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;  // looks like its template again

protected:
    using Paths = std::vector<std::string>;

    void ReadFields(FieldReader& reader) override;
    virtual const Paths& SpritePaths(const SkinConfigRow& row) const = 0;  // empty: the skin changes nothing
    virtual const Paths& AnimatorPaths(const SkinConfigRow& row) const = 0;

private:
    bool isBaseKnown = false;
    std::vector<std::shared_ptr<const Sprite>> baseSpriteArray;
    std::vector<std::shared_ptr<AnimatorController>> baseRuntimeAnimatorControllerArray;
};

// A skin controller that reads these columns.
template <auto sprites, auto animators>
class SkinController : public BaseSkinController {
    const Paths& SpritePaths(const SkinConfigRow& row) const override { return row.*sprites; }
    const Paths& AnimatorPaths(const SkinConfigRow& row) const override { return row.*animators; }
};

}  // namespace vobrk
