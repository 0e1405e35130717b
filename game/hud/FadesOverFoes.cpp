#include "engine/base/Kinds.h"
#include "engine/ui/parts/AutoSetAlphaByPhysics2D.h"
#include "game/core/LayerUtil.h"

namespace vobrk {

namespace {

// Makes a piece of the HUD pale while a fighter or something to take is beneath it.
struct FadesOverFoes : AutoSetAlphaByPhysics2D {
    FadesOverFoes() {
        using enum LayerName;
        colliderMask = LayerUtil::GetLayerMask(
            {Camp_1, Camp_2, Camp_3, Camp_4, Camp_5, Camp_7, Camp_8, Equipment, Gold, Treasure});
    }
};
const Kinds<Component>::Of<FadesOverFoes> registered;

}  // namespace

}  // namespace vobrk
