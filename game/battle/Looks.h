#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/LvVector2.h"

namespace vobrk {

struct BaseCloneData;
struct PrefabInitConfigRow;
class SceneObject;

// What the simulation tells those who show it. The components that show a thing implement these on its
// object, and are found there like any other; a run without a window has none. Nothing comes back: a battle
// goes the same way whether or not somebody looks.

// A battle entity's. It may also be an IPropertyHolderProcess, to hear of the entity's life.
class ICharacterLook {
public:
    virtual ~ICharacterLook() = default;
    virtual void SetIsDisableAllSpriteRenderer(bool isDisable) = 0;
    virtual void ShowOut(
        const std::vector<std::string>& effects) = 0;  // appears, in its usual way without any
    virtual void ShowReborn() = 0;
    virtual void SetScale(FP scaleMul, bool needTween) = 0;
    virtual void SetArmourholdStateShowOrHide(bool isShow) = 0;  // hidden while it sits in a mecha
    virtual void SetPlayerLight() = 0;                           // its camp has changed
    virtual void RefreshSkin() = 0;
};

// Of an object that is made by a row of PrefabInitConfig: sprite, animator and the like come from there as
// well.
class IPrefabLook {
public:
    virtual ~IPrefabLook() = default;
    virtual void Init(const PrefabInitConfigRow& row) = 0;
};

// A weapon's.
class IWeaponLook {
public:
    virtual ~IWeaponLook() = default;
};

// A bullet's.
class IBulletLook {
public:
    virtual ~IBulletLook() = default;
};

// A warning on the ground before an attack.
class IMarker {
public:
    virtual ~IMarker() = default;
};

// Effects that nobody refers to again.
class Effects {
public:
    // `name` is the template's address; `data`, which may be none, reaches what it is made of.
    static void Show(const std::string& name, const LvVector2& place, BaseCloneData* data = nullptr) {
        if (*show) (*show)(name, place, data);
    }
    using Shower = std::function<void(const std::string& name, const LvVector2& place, BaseCloneData* data)>;
    static inline Kept<Shower> show{Lifetime::Process};
};

}  // namespace vobrk
