#pragma once
#include "engine/base/FP.h"

namespace vobrk {

class PropertyHolder;
class SceneObject;

// Something on the ground that only one entity may take at first.
class IShoppingProtect {
public:
    virtual ~IShoppingProtect() = default;
    int protectHolderIndex = 0;  // 0: for nobody
    FP shoppingProtectTime;      // until this time
};

// Something on the ground that only one player may see and take.
class IThrowForSinglePlayer {
public:
    virtual ~IThrowForSinglePlayer() = default;
    int canSeePlayerIndex = -1;  // -1: everybody
};

class ShoppingProtectUtil {
public:
    static bool CanPick(const PropertyHolder& holder, const IShoppingProtect& item);
    static void Protect(IShoppingProtect& item, int holderIndex);
    static void Protect(SceneObject& object, int holderIndex);  // if it can be protected
};

class ThrowForSinglePlayerUtils {
public:
    static bool CanLocalPlayerSee(const IThrowForSinglePlayer& item);  // for the view
    static bool CanPropertyHolderSee(const IThrowForSinglePlayer& item, const PropertyHolder& holder);
};

}  // namespace vobrk
