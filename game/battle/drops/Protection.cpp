#include "game/battle/drops/Protection.h"

#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

bool ShoppingProtectUtil::CanPick(const PropertyHolder& holder, const IShoppingProtect& item) {
    return item.protectHolderIndex == 0 || item.protectHolderIndex == holder.index ||
           LockvaneManager::Time() >= item.shoppingProtectTime;
}

void ShoppingProtectUtil::Protect(IShoppingProtect& item, int holderIndex) {
    constexpr int ShoppintProtectTime = 8;
    item.protectHolderIndex = holderIndex;
    item.shoppingProtectTime = LockvaneManager::Time() + ShoppintProtectTime;
}

void ShoppingProtectUtil::Protect(SceneObject& object, int holderIndex) {
    if (auto* item = object.GetComponent<IShoppingProtect>()) Protect(*item, holderIndex);
}

bool ThrowForSinglePlayerUtils::CanLocalPlayerSee(const IThrowForSinglePlayer& item) {
    const PropertyHolder* player = PropertyManager::LocalPlayer();
    return item.canSeePlayerIndex == -1 || (player && CanPropertyHolderSee(item, *player));
}

bool ThrowForSinglePlayerUtils::CanPropertyHolderSee(const IThrowForSinglePlayer& item,
                                                     const PropertyHolder& holder) {
    return item.canSeePlayerIndex == -1 || item.canSeePlayerIndex == holder.index;
}

}  // namespace vobrk
