#include "game/core/LayerUtil.h"

namespace vobrk {

namespace {

// As tables store them.
enum TargetKind {
    Enemies,
    Oneself,
    Friends,
    FriendsAndOneself,
    Anything,
    FollowersOfEnemies,
    OwnFollowers,
    FollowersOfFriends,
    Master,
};

}  // namespace

int IAttackLayerMask::GetLayerMask(int targetKind) const {
    switch (targetKind) {
        case Enemies:
        case FollowersOfEnemies:
            return AttackLayerMask();
        case Anything:
            return -1;
        case Oneself:
        case Friends:
        case FriendsAndOneself:
        case OwnFollowers:
        case FollowersOfFriends:
        case Master:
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
        case Enemies:
            return isEnemy();
        case Oneself:
            return target == self;
        case Friends:
            return isFriend() && target != self;
        case FriendsAndOneself:
            return isFriend() || target == self;
        case Anything:
            return true;
        case FollowersOfEnemies:
            return isEnemy() && master != 0;
        case OwnFollowers:
            return master != 0 && master == selfHolderIndex;
        case FollowersOfFriends:
            return isFriend() && master != 0;
        case Master: {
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
