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

bool SyncedBehaviours::File(LockvaneBehaviour& behaviour) {
    Player* player = FindPlayer(behaviour.ownerIndex);
    if (player) {
        behaviour.owner = player->info;
        player->behaviours.push_back(&behaviour);
    } else {
        behaviour.ownerIndex = LockvaneBehaviour::NobodysIndex;
        general.push_back(&behaviour);
    }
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
    // What these queue while they start has its turn a step later.
    List owned, unowned;
    for (auto& behaviour : std::exchange(queued, {})) {
        if (!behaviour) continue;
        behaviour->ownerIndex = behaviour->owner->id;
        (File(*behaviour) ? owned : unowned).push_back(behaviour);
    }
    for (List* starting : {&owned, &unowned}) {
        for (auto& behaviour : *starting) {
            // Given back to its pool meanwhile: it starts when it is taken out again.
            if (behaviour && !behaviour->disabled) Start(*behaviour);
        }
    }
}

void SyncedBehaviours::Remove(const LockvaneBehaviour& behaviour) {
    std::erase(queued, &behaviour);
    std::erase(general, &behaviour);
    for (Player& player : players) std::erase(player.behaviours, &behaviour);
}

void SyncedBehaviours::Start(LockvaneBehaviour& behaviour) {
    Contained("OnSyncedStart", [&] { behaviour.OnSyncedStart(); });
    if (behaviour.isLocalPlayer()) {
        Contained("OnSyncedStartLocalPlayer", [&] { behaviour.OnSyncedStartLocalPlayer(); });
    }
}

void SyncedBehaviours::Call(List& list, Hook hook) {
    // By index: a hook may take components off the list.
    for (size_t i = 0; i < list.size(); i++) {
        LockvaneBehaviour* behaviour = list[i].Get();
        if (behaviour && !behaviour->disabled) Contained("lockstep", [&] { (behaviour->*hook)(); });
    }
}

void SyncedBehaviours::CallOwned(int32_t playerId, Hook hook) {
    if (Player* player = FindPlayer(playerId)) Call(player->behaviours, hook);
}

}  // namespace vobrk
