#pragma once
#include <array>

#include "engine/base/LvVector2.h"
#include "engine/world/Component.h"
#include "game/battle/entity/Shapes.h"

namespace vobrk {

class LvFollowTransform2D;

// The place where a player holds its weapon. Its height depends on the skin and on the shape. Skills that
// begin at the muzzle begin here.
class WeaponPivot : public Component, public ITransform {
public:
    void Wear(const SkinConfigRow* row);  // none: stays as it is

    void Transform(const TransformRowData& transformRowData, bool isShouldSave) override;
    void TransformReset(int type) override;
    void TransformData(int fromType, int toType) override {
        weaponPosArray.at(toType) = weaponPosArray.at(fromType);
    }

protected:
    void Awake() override;

private:
    LvFollowTransform2D* pivot = nullptr;
    LvVector2 defaultWeaponPos;
    std::array<LvVector2, Shapes::Slots> weaponPosArray;  // from before each shape
};

}  // namespace vobrk
