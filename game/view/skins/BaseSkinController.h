#pragma once
#include <vector>

#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "game/battle/objects/CloneData.h"
#include "game/config/tables/Skins.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

// Shows its object in the skin of whoever made it. Each kind reads other columns of the skin's row: its
// sprites and animators take the places of the template's, in this order.
class BaseSkinController : public Component, public ICloneObj, public IPoolObj, public ISkinHolder {
public:
    std::vector<Ref<SpriteRenderer>> spriteRendererArray;
    std::vector<Ref<Animator>> animatorArray;

    void Init(const BaseCloneData& baseCloneData) override;

    // What a bullet shows in place of its template's effects; empty: those.
    virtual std::string BulletMuzzleFlashObjPath() const {
        return skinRow ? skinRow->BulletMuzzleFlashObjPath : "";
    }
    virtual std::string BulletHitObjPath() const { return skinRow ? skinRow->BulletHitObjPath : ""; }

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;  // as the template looks

protected:
    using Paths = std::vector<std::string>;

    void ReadFields(FieldReader& reader) override;
    virtual const Paths& SpritePaths(const SkinConfigRow& row) const = 0;  // none: the skin changes nothing
    virtual const Paths& AnimatorPaths(const SkinConfigRow& row) const = 0;

private:
    bool isBaseKnown = false;
    std::vector<std::shared_ptr<const Sprite>> baseSpriteArray;
    std::vector<std::shared_ptr<AnimatorController>> baseRuntimeAnimatorControllerArray;
};

// One that reads these columns.
template <auto sprites, auto animators>
class SkinController : public BaseSkinController {
    const Paths& SpritePaths(const SkinConfigRow& row) const override { return row.*sprites; }
    const Paths& AnimatorPaths(const SkinConfigRow& row) const override { return row.*animators; }
};

}  // namespace vobrk
