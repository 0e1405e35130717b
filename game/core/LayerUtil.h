#pragma once
#include <vector>

#include "engine/world/SceneObject.h"
#include "game/core/ITargetHolder.h"
#include "game/core/LayerName.h"

namespace vobrk {

// Everything that attacks: entities, bullets, traps, damage areas.
class IAttackLayerMask {
public:
    virtual ~IAttackLayerMask() = default;
    virtual int AttackLayerMask() const = 0;
    virtual int AimLayerMask() const = 0;
    virtual int FriendAttackLayerMask() const = 0;
    virtual int FriendFindLayerMask() const = 0;
    int GetLayerMask(int targetKind) const;  // where objects of this kind are; see LayerUtil::IsTarget
    virtual bool IsTarget(int targetKind, const SceneObject* target, const ITargetHolder* targetHolder,
                          int selfHolderIndex) const = 0;
};

// Layer masks have one bit for each of the 32 layers.
class LayerUtil {
public:
    static constexpr int OtherTriggerLayerMask = 1 << static_cast<int>(LayerName::OtherTriggerLayer);

    static void SetLayer(SceneObject* go, LayerName layerName, bool isChildSet);
    static LayerName GetLayerName(const SceneObject* go) { return static_cast<LayerName>(go->layer); }

    static int GetLayerMask(const std::vector<LayerName>& layerNameArray);
    static int GetLayerMaskWithout(const std::vector<LayerName>& layerNameArray) {
        return ~GetLayerMask(layerNameArray);
    }
    static bool GameObjectInLayerMask(const SceneObject* go, int layerMask) {
        return layerMask >> (go->layer & 31) & 1;
    }

    // Whether an attack that goes for targets of this kind means the object: 0 enemies, 1 the attacker,
    // 2 its friends, 3 both of these, 4 anything, 5 followers of enemies, 6 its own followers, 7 followers of
    // friends, 8 its master. `self` is the attacker's object; `targetHolder` the target's entity or none.
    static bool IsTarget(const IAttackLayerMask& mask, const SceneObject* self, int targetKind,
                         const SceneObject* target, const ITargetHolder* targetHolder, int selfHolderIndex);
};

}  // namespace vobrk
