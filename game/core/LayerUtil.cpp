#include "game/core/LayerUtil.h"

namespace vobrk {

int IAttackLayerMask::GetLayerMask(int targetKind) const {
    switch (targetKind) {
        case 0:
        case 5:
            return AttackLayerMask();
        case 4:
            return -1;
        case 1:
        case 2:
        case 3:
        case 6:
        case 7:
        case 8:
            return FriendFindLayerMask();
        default:
            return 0;
    }
}

void LayerUtil::SetLayer(SceneObject* go, LayerName layerName, bool isChildSet) {
    go->layer = static_cast<int>(layerName);
    if (!isChildSet) return;
    for (int i = 0; i < go->ChildCount(); i++) SetLayer(go->Child(i), layerName, true);
}

int LayerUtil::GetLayerMask(const std::vector<LayerName>& layerNameArray) {
    uint32_t mask = 0;
    for (LayerName layer : layerNameArray) mask |= 1u << (static_cast<int>(layer) & 31);
    return static_cast<int>(mask);
}

bool LayerUtil::IsTarget(const IAttackLayerMask& mask, const SceneObject* self, int targetKind,
                         const SceneObject* target, const ITargetHolder* targetHolder, int selfHolderIndex) {
    const int master = targetHolder ? targetHolder->FollowTargetIndex() : 0;
    auto isEnemy = [&] { return GameObjectInLayerMask(target, mask.AttackLayerMask()); };
    auto isFriend = [&] { return GameObjectInLayerMask(target, mask.FriendFindLayerMask()); };
    switch (targetKind) {
        case 0:
            return isEnemy();
        case 1:
            return target == self;
        case 2:
            return isFriend() && target != self;
        case 3:
            return isFriend() || target == self;
        case 4:
            return true;
        case 5:
            return isEnemy() && master != 0;
        case 6:
            return master != 0 && master == selfHolderIndex;
        case 7:
            return isFriend() && master != 0;
        case 8: {
            if (selfHolderIndex <= 0 || !targetHolder) return false;
            const ITargetHolder* attacker = ITargetHolder::Find(selfHolderIndex);
            return attacker && attacker->FollowTargetIndex() != 0 &&
                   attacker->FollowTargetIndex() == targetHolder->Index();
        }
        default:
            return false;
    }
}

}  // namespace vobrk
