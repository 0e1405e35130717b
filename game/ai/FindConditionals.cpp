#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/base/LvRandom.h"
#include "game/ai/HolderTask.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/SceneName.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LockstepUtils.h"

namespace vobrk {
namespace {

using Items = std::vector<FastPhysicsItem*>;

constexpr FP RevengeValidTime = 2;
constexpr FP CallHelpVaildTime = 2;

// Whether the entity can be chosen as a target.
bool IsTarget(const PropertyHolder* entity) {
    return entity && entity->CanBeTarget() && !entity->isDisappear();
}

PropertyHolder* EntityOf(const LvPlayerInfo& player) {
    return PropertyManager::Instance()->GetHolder(player.trueIndex);
}

// Keeps a friend as its target, and looks for another one from time to time.
class FindFriendConditional : public HolderTask<Conditional> {
public:
    void ReadFields(FieldReader& reader) override {
        int radius = 5000, delta = 3000;
        reader.Read("radius", radius);
        reader.Read("nextFindDeltaTime", delta);
        reader.Read("isFindOtherTargetImmediately", isFindOtherTargetImmediately);
        searchSize = LvVector2(Utils::ToMilliFP(radius) * 2);
        nextFindDeltaTimeFP = Utils::ToMilliFP(delta);
    }
    TaskStatus OnUpdate() override {
        const PropertyHolder* target = Target();
        if (!target || target->isDead() || target->isDisappear() ||
            !LayerUtil::GameObjectInLayerMask(target->Owner(), TargetMask())) {
            bt->targetIndex = 0;
        }
        const bool hasTarget = bt->targetIndex != 0;
        if (hasTarget && nextFindTime > LockvaneManager::Time()) return Answer(true);
        nextFindTime = LockvaneManager::Time() + nextFindDeltaTimeFP;
        Find(!hasTarget && isFindOtherTargetImmediately);
        return Answer(hasTarget || (isFindOtherTargetImmediately && bt->targetIndex != 0));
    }

protected:
    virtual int TargetMask() const { return holder->FriendFindLayerMask(); }
    virtual void Find(bool forceSync) {
        Cast(holder->pos(), {holder->FriendFindLayerMask(), false}, forceSync,
             [](const BaseBehaviorTree& tree, const Items& items) {
                 int index = 0;
                 for (const FastPhysicsItem* item : items) {
                     const PropertyHolder* found = PropertyHolder::Of(item);
                     // None of its own kind: a healer doesn't help healers.
                     if (!found || found->propertyConfigRow == tree.propertyHolder->propertyConfigRow)
                         continue;
                     if (found->CanBeTarget()) index = found->index;
                 }
                 return index;
             });
    }

    // `choose` gets the entities around, and returns the target's index.
    template <class Choose>
    void Cast(const LvVector2& place, Wanted wanted, bool forceSync, Choose choose) {
        auto answer = [tree = LifeRef(bt), choose](const Items& items) {
            if (!tree) return;
            tree->targetIndex = tree->propertyHolder->isDead() ? 0 : choose(*tree.Get(), items);
        };
        FastPhysicsManager::BoxCastAllInThread(place, searchSize, answer, wanted, forceSync);
    }

private:
    LvVector2 searchSize;
    FP nextFindDeltaTimeFP, nextFindTime;
    bool isFindOtherTargetImmediately = false;
};

// The same for enemies: it takes the nearest one. If there is none, it takes the enemy of a friend who calls
// for help.
class FindEnemyConditional : public FindFriendConditional {
public:
    void ReadFields(FieldReader& reader) override {
        FindFriendConditional::ReadFields(reader);
        reader.Read("isCheckCallHelp", isCheckCallHelp);
        reader.Read("isStaticCheckX", isStaticCheckX);
    }

protected:
    int TargetMask() const override { return holder->AttackLayerMask(); }
    void Find(bool forceSync) override {
        // Until the answer comes, the target is the one who hit it last.
        const PropertyHolder* attacker = PropertyManager::Instance()->GetHolder(bt->damageHolderIndex);
        if (IsTarget(attacker) && bt->damageTime + RevengeValidTime > LockvaneManager::Time()) {
            bt->targetIndex = attacker->index;
        }
        auto choose = [isLeftmost = isStaticCheckX, isHelper = isCheckCallHelp](const BaseBehaviorTree& tree,
                                                                                const Items& items) {
            if (const int shared = MastersTarget(*tree.propertyHolder, items)) return shared;
            const ITargetHolder* found = isLeftmost
                                             ? Utils::FindMinXHolder(items)
                                             : Utils::FindNearestHolder(items, tree.propertyHolder->pos());
            if (found) return found->Index();
            const PropertyHolder* called = PropertyManager::Instance()->GetHolder(tree.callHelpHolderIndex);
            const bool isHeard = isHelper && called && called->CanBeTarget() &&
                                 tree.callHelpTime + CallHelpVaildTime > LockvaneManager::Time();
            return isHeard ? called->index : 0;
        };
        Cast(Place(), {holder->AimLayerMask(), false}, forceSync, choose);
    }

private:
    // A pet takes its master's target if that is near; otherwise this returns 0.
    static int MastersTarget(const PropertyHolder& pet, const Items& items) {
        const PropertyHolder* master = pet.isPet ? pet.targetHolder.Get() : nullptr;
        const PropertyHolder* target = master ? master->GetTarget() : nullptr;
        return IsTarget(target) && std::ranges::count(items, target, &PropertyHolder::Of) ? target->index : 0;
    }

    bool isCheckCallHelp = true;
    bool isStaticCheckX = false;  // the one farthest to the left
};

// Finds a fallen player while no enemy is near. The search begins in one tick and ends in the next.
class FindPlayerDeadConditional : public HolderTask<Conditional>, public Object {
public:
    void ReadFields(FieldReader& reader) override {
        reader.Read("targetType", targetType);
        reader.Read("enemySearchRadius", enemySearchRadius);
    }
    TaskStatus OnUpdate() override {
        if (runTick != LockvaneManager::Ticks()) {
            runTick = LockvaneManager::Ticks();
            returnResult = Answer(FindPlayer());
        }
        return returnResult;
    }

private:
    bool FindPlayer() {
        const PropertyHolder* fallen = nullptr;
        for (const auto& player : LockvaneManager::Players()) {
            if (player->trueIndex == holder->index) continue;
            const PropertyHolder* mate = EntityOf(*player);
            if (!mate) return false;
            // If somebody is already helping the first one, it takes the next.
            if (mate->isDead() && (!fallen || fallen->isBeingSaved)) fallen = mate;
        }
        if (!fallen || fallen->index == 0) return false;
        if (!isFinded) {
            LookForEnemies();
            return false;
        }
        isFinded = false;
        if (isFindEnemy || fallen->isBeingSaved) return false;
        (targetType == 0 ? bt->targetIndex : bt->followTargetIndex) = fallen->index;
        return true;
    }

    void LookForEnemies() {
        isFinded = true;
        auto answer = [self = Ref(this)](const Items& items) {
            if (!self || self->holder->isDead()) return;
            self->isFindEnemy = Utils::FindNearestHolder(items, self->holder->pos());
        };
        FastPhysicsManager::BoxCastAllInThread(Place(), LvVector2(Utils::ToMilliFP(enemySearchRadius) * 2),
                                               answer, holder->AimLayerMask());
    }

    int targetType = 1;  // where it stores the player: 0 as the target, otherwise as the master
    int enemySearchRadius = 5000;
    bool isFinded = false, isFindEnemy = false;
    int runTick = -1;
    TaskStatus returnResult{};
};

// Takes its master or a certain player as its target.
class FindFollowConditional : public HolderTask<Conditional> {
public:
    void ReadFields(FieldReader& reader) override {
        reader.Read("followNewPlayerIndex", followNewPlayerIndex);
    }
    TaskStatus OnUpdate() override {
        if (followNewPlayerIndex == 0) {
            if (!FollowTarget()) return Answer(false);
            bt->targetIndex = bt->followTargetIndex;
            return Answer(true);
        }
        if (newIndex == 0) newIndex = ChoosePlayer();
        bt->targetIndex = newIndex;
        return Answer(true);
    }

private:
    int ChoosePlayer() const {
        const auto& players = LockvaneManager::Players();
        const int count = static_cast<int>(players.size());
        for (auto& player : players)
            if (player->trueIndex == followNewPlayerIndex) return followNewPlayerIndex;
        return players[static_cast<size_t>(LvRandom::RangeNormal(0, count))]->trueIndex;
    }

    int followNewPlayerIndex = 0;  // 0: its master, -1: any player
    int newIndex = 0;
};

// Finds a master: the first player who plays without the AI's help. With type 1 it takes its present master
// as its target instead.
class SetFollowIndexConditional : public HolderTask<Conditional> {
public:
    void ReadFields(FieldReader& reader) override { reader.Read("type", type); }
    TaskStatus OnUpdate() override {
        if (type == 0) return Answer(FindMaster());
        if (type != 1) {
            Log::Error("SetFollowIndexConditional没有type = {0}的实现", type);
            return Answer(false);
        }
        if (!FollowTarget()) return Answer(false);
        bt->targetIndex = bt->followTargetIndex;
        return Answer(true);
    }

private:
    bool FindMaster() {
        if (SceneName::IsDreamDramaMap()) return false;
        for (const auto& player : LockvaneManager::Players()) {
            const PropertyHolder* entity = EntityOf(*player);
            if (!entity || !entity->inputController) return false;
            if (entity->inputController->isHandUp() || entity->inputController->isAutoAI) continue;
            bt->followTargetIndex = player->trueIndex;
            return true;
        }
        const int first = LockvaneManager::Players().front()->trueIndex;
        if (holder->index == first) return false;
        bt->followTargetIndex = first;
        return true;
    }

    int type = 0;
};

// Whether somebody has just hit it.
class BeHurtConditional : public HolderTask<Conditional> {
public:
    void ReadFields(FieldReader& reader) override { reader.Read("isResetWhenSuccess", isResetWhenSuccess); }
    void OnStart() override {
        if (isFirst && isResetWhenSuccess) bt->damageHolderIndex = 0;
        isFirst = false;
    }
    TaskStatus OnUpdate() override {
        const PropertyHolder* attacker = PropertyManager::Instance()->GetHolder(bt->damageHolderIndex);
        if (!IsTarget(attacker) || bt->damageTime + RevengeValidTime <= LockvaneManager::Time()) {
            return Answer(false);
        }
        if (isResetWhenSuccess) bt->damageHolderIndex = 0;
        return Answer(true);
    }

private:
    bool isResetWhenSuccess = true;  // each hit counts once
    bool isFirst = true;
};

const Kinds<Task>::Of<FindFriendConditional> findFriend;
const Kinds<Task>::Of<FindEnemyConditional> findEnemy;
const Kinds<Task>::Of<FindPlayerDeadConditional> findPlayerDead;
const Kinds<Task>::Of<FindFollowConditional> findFollow;
const Kinds<Task>::Of<SetFollowIndexConditional> setFollowIndex;
const Kinds<Task>::Of<BeHurtConditional> beHurt;

}  // namespace
}  // namespace vobrk
