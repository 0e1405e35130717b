#include "game/lockstep/SyncedBehaviours.h"

#include <utility>

namespace vobrk {

void SyncedBehaviours::AddPlayer(std::shared_ptr<LvPlayerInfo> player, bool isLocal) {
    if (isLocal) localPlayer = player;
    players.push_back({std::move(player), {}});
}

SyncedBehaviours::Player* SyncedBehaviours::FindPlayer(int32_t id) {
    for (Player& player : players) {
        if (player.info->id == id) return &player;
    }
    return nullptr;
}

SyncedBehaviours::Lists& SyncedBehaviours::ListsOf(const LockvaneBehaviour& behaviour) {
    Player* player = FindPlayer(behaviour.ownerIndex);
    return player ? player->behaviours : general;
}

bool SyncedBehaviours::File(LockvaneBehaviour& behaviour) {
    Player* player = FindPlayer(behaviour.ownerIndex);
    if (player) {
        behaviour.owner = player->info;
    } else {
        behaviour.ownerIndex = LockvaneBehaviour::NobodysIndex;
    }
    Lists& lists = ListsOf(behaviour);
    lists.all.push_back(&behaviour);
    behaviour.turn = ++filed;
    Enlist(behaviour);
    behaviour.localOwner = localPlayer;
    behaviour.numberOfPlayers = static_cast<int32_t>(players.size());
    return player;
}

void SyncedBehaviours::Add(LockvaneBehaviour& behaviour) {
    size_t position = static_cast<size_t>(behaviour.ownerIndex);
    if (position < players.size()) behaviour.ownerIndex = players[position].info->id;
    File(behaviour);
}

void SyncedBehaviours::StartQueued() {
    // Objects that are queued during this start one step later.
    List owned, unowned;
    for (auto& behaviour : std::exchange(queued, {})) {
        if (!behaviour) continue;
        behaviour->ownerIndex = behaviour->owner->id;
        (File(*behaviour) ? owned : unowned).push_back(behaviour);
    }
    for (List* starting : {&owned, &unowned}) {
        for (auto& behaviour : *starting) {
            // If it has gone back to its pool, it starts when it is taken out again.
            if (behaviour && !behaviour->disabled) Start(*behaviour);
        }
    }
}

void SyncedBehaviours::ForgetDestroyed() {
    std::erase(general.all, nullptr);
    for (Player& player : players) std::erase(player.behaviours.all, nullptr);
}

void SyncedBehaviours::Start(LockvaneBehaviour& behaviour) {
    Contained("OnSyncedStart", [&] { behaviour.OnSyncedStart(); });
    if (behaviour.isLocalPlayer()) {
        Contained("OnSyncedStartLocalPlayer", [&] { behaviour.OnSyncedStartLocalPlayer(); });
    }
}

void SyncedBehaviours::Return(LockvaneBehaviour& behaviour) {
    behaviour.disabled = false;
    if (behaviour.turn > 0) Enlist(behaviour);
}

void SyncedBehaviours::Enlist(LockvaneBehaviour& behaviour) {
    Lists& lists = ListsOf(behaviour);
    for (size_t hook = 0; hook < lists.with.size(); hook++) {
        const bool isMissing = behaviour.hooks & ~behaviour.listedHooks & 1 << hook;
        if (isMissing) lists.with[hook].Add(behaviour, behaviour.turn);
    }
    behaviour.listedHooks = behaviour.hooks;
}

void SyncedBehaviours::Call(Lists& lists, Hook hook) {
    static constexpr void (LockvaneBehaviour::*hooks[])() = {
        &LockvaneBehaviour::OnPreSyncedUpdate, &LockvaneBehaviour::OnSyncedUpdate,
        &LockvaneBehaviour::OnSyncedLateUpdate, &LockvaneBehaviour::OnSyncedInput};
    lists.with[hook].Call([hook](LockvaneBehaviour& behaviour) {
        if (!behaviour.disabled) {
            behaviour.hasHook = true;
            behaviour.isResting = false;
            Contained("lockstep", [&] { (behaviour.*hooks[hook])(); });
            if (behaviour.hasHook && !behaviour.isResting) return true;
            if (!behaviour.hasHook) behaviour.hooks &= ~(1 << hook);
        }
        behaviour.listedHooks &= ~(1 << hook);
        return false;
    });
}

void SyncedBehaviours::CallOwned(int32_t playerId, Hook hook) {
    if (Player* player = FindPlayer(playerId)) Call(player->behaviours, hook);
}

}  // namespace vobrk
