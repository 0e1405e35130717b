#include "game/battle/players/CustomLockvaneManager.h"

#include <algorithm>

#include "engine/world/World.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/players/SingleCustomLockvaneManager.h"
#include "game/battle/rules/LevelManager.h"
#include "game/battle/rules/PropertyLimitManager.h"
#include "game/config/tables/Properties.h"
#include "game/core/ReplayRecord.h"
#include "game/lockstep/LvPlayer.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/Neighbours.h"
#include "game/lockstep/SyncedData.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<CustomLockvaneManager> registered;

bool IsAloneInRoom() {
    return QuillonNetwork::networkingPeer && QuillonNetwork::inRoom() &&
           QuillonNetwork::playerList().size() == 1;
}

// What the lockstep needs to know about the room, from the scene's manager.
class RoomForLockstep : public ILockstepRoom {
    static CustomLockvaneManager& Scene() { return *CustomLockvaneManager::instance(); }

    bool IsComplete() const override {
        if (ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY) return true;
        if (ReplayRecord::IsAlone()) return !Scene().GetPlayerPrefabName(1).empty();
        return std::ranges::all_of(QuillonNetwork::playerList(), [](QuillonPlayer* player) {
            return !Scene().GetPlayerPrefabName(player->ID()).empty();
        });
    }
    int32_t RandomSeed() const override { return Run().randomSeed; }
    int64_t StartTime() const override { return Run().startTime; }
    std::string SyncedDataSceneName() const override { return Run().syncedDataSceneName; }
    Connection GetPlayerConnection(int playerId) const override {
        switch (Scene().GetPlayerConnection(playerId)) {
            case PlayerConnection::KickOut:
                return Connection::KickedOut;
            case PlayerConnection::AI:
                return Connection::Computer;
            default:
                return Connection::Playing;
        }
    }
    std::string GetPlayerName(int playerId) const override { return Scene().GetPlayerName(playerId); }

    std::vector<std::pair<uint8_t, std::string>> RecordedPlayers() const override {
        return {Run().playerNameDic.begin(), Run().playerNameDic.end()};
    }
    std::vector<SyncedData> TakeRecordedData() override {
        return std::exchange(Run().recordSyncedDataList, {});
    }
    int RecordLocalPlayerSelect() const override { return Run().recordLocalPlayerSelect; }
} roomForLockstep;

std::vector<LeavingPlayer> LeavingPlayers() {
    std::vector<LeavingPlayer> players;
    for (auto& info : LockvaneManager::Players()) {
        PropertyHolder* holder = PropertyManager::Instance()->GetHolder(info->trueIndex);
        if (!holder) continue;
        LeavingPlayer& player = players.emplace_back();
        player.id = info->id;
        player.playerData = CustomLockvaneManager::instance()->GetNextPlayerDataDic(info->id);
        PlayerDataSerializeUtil::Serialize(holder->Owner(), player.playerData);
        if (auto* input = holder->inputController) {
            player.reviveTime = input->reviveTime;
            player.connection = input->playerConnectionState;
            player.aiTree = input->commandHandUpAI;
        }
        if (auto& addRewards = CustomLockvaneManager::hooks->addRewards) addRewards(holder->index, player);
    }
    return players;
}

}  // namespace

CustomLockvaneManager::CustomLockvaneManager() = default;
CustomLockvaneManager::~CustomLockvaneManager() = default;

void CustomLockvaneManager::Awake() {
    if (AutoAddComponent()) return;
    current = this;
    neighbours->room = &roomForLockstep;
    InputManager::Instance()->Reset();
    RoomCustomDataManager::hooks->leavingPlayers = LeavingPlayers;
    LockvaneManager::hooks->getInstantiatePlayerObject = [this](LvPlayer& player) {
        return InstantiatePlayerObject(player);
    };
    LockvaneManager::hooks->disactiveObjSetInit = [this](LockvaneManager::ObjectSet& set) {
        for (auto& companion : companions) companion->InitDisactiveObjSet(set);
    };
    PlayerDataSerializeUtil::Init();
    PropertyLimitManager::Init();
    LevelManager::SetIsNeedCalculate(true);
    MyLockvaneManager::play->onGameStarted.Add(On(this, &CustomLockvaneManager::StartGame));
    for (auto& kind : Kinds<SceneCompanion>::All()) {
        companions.push_back(kind.make());
        Contained(kind.name, [&] { companions.back()->Awake(*this); });
    }
}

bool CustomLockvaneManager::AutoAddComponent() {
    if (ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY) {
        if (IsAloneInRoom()) RoomCustomDataManager::Instance()->LeaveRoom();
        return false;
    }
    const bool hasComputerPlayers = !GetPlayerName(RoomCustomDataManager::AIStartIndex).empty();
    if (IsAloneInRoom() && IsSingleMode && !hasComputerPlayers)
        ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    if (!ReplayRecord::IsAlone()) return false;
    Owner()->AddComponent<SingleCustomLockvaneManager>();
    World::Destroy(this);
    return true;
}

SceneObject* CustomLockvaneManager::InstantiatePlayerObject(LvPlayer& player) {
    const std::string name = GetPlayerPrefabName(player.playerInfo->id);
    return World::Instantiate(GameResourceManager::LoadSync("^^" + name + ".prefab"));
}

void CustomLockvaneManager::StartGame() {
    LevelManager::Init();
    OnGameStarted();
}

// The other players don't wait.
void CustomLockvaneManager::OnApplicationPause(bool isPause) {
    if (isPause) MyLockvaneManager::SetReconnectState(true);
}

void CustomLockvaneManager::OnDestroy() {
    if (instance() != this) return;
    companions.clear();
    neighbours->room = nullptr;
    RoomCustomDataManager::hooks->leavingPlayers = nullptr;
    current = nullptr;
}

}  // namespace vobrk
