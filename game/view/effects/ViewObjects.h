#pragma once
#include <string_view>

#include "engine/base/Vector2.h"
#include "game/account/LocalSettings.h"

namespace vobrk {

class SceneObject;

enum class GameObjectType { Normal, Effect, StarEffect, UIFlyNum, SelfEffect, UIFlyNumSelf };

// Makes objects that are only seen: effects, markers, shadows, floating numbers. They are pooled, and the
// simulation knows nothing of them.
class ViewObjects {
public:
    // `name` is a template's address or a row of PrefabInitConfig. Returns null if it can't be read, which is
    // logged. All kinds except `Normal` are limited: there are none while missed ticks are caught up on, or
    // when too many are shown already.
    static SceneObject* LoadSyncAndInstantiate(std::string_view name, Vector2 place = {}, float rotation = 0,
                                               GameObjectType type = GameObjectType::Normal);

    // Gives an object back to its pool. Destroys it if it wasn't made here. Does nothing if it is back
    // already, or null.
    static void ReturnGameObject(SceneObject* object);
    static void ReturnGameObject(SceneObject* object, float delay);

    static void SetLimits(const EffectLimits& limits);  // for the whole run
};

}  // namespace vobrk
