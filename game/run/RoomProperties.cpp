#include <set>

#include "engine/base/Clock.h"
#include "engine/world/SceneLoader.h"
#include "game/config/GameType.h"
#include "game/config/tables/Tasks.h"
#include "game/core/EventDispatcher.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/protocol/records/MyPetData.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/protocol/records/MySeasonData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomFields.h"

namespace vobrk {

namespace {

template <class T, class Value>
void Publish(T RoomState::*member, const Value& value) {
    RoomProperties properties;
    properties.Set(member, value);
    properties.Publish();
}

template <class T, class Value>
void PublishOwn(RoomState::PerPlayer<T> RoomState::*member, const Value& value) {
    RoomProperties properties;
    properties.Set(member, OwnNumber(), value);
    properties.Publish();
}

// --- What was written comes back

// Whose properties count: everybody here, and the computer players.
std::vector<int> Numbers() {
    std::vector<int> numbers;
    if (ReplayRecord::replayMode == ReplayMode::SINGLE_PLAYER) {
        numbers.push_back(1);
    } else {
        for (QuillonPlayer* player : QuillonNetwork::playerList()) numbers.push_back(player->ID());
    }
    for (int i = 0; i < 10; i++) numbers.push_back(RoomCustomDataManager::AIStartIndex + i);
    return numbers;
}

// Any client can write anything: what is of another type, or can't be read, is left out. `take` gets the
// rest.
template <class T, class Take>
bool TakeProperty(const Hashtable& changed, const std::string& key, Take take) {
    using Plain = typename RoomValue<T>::Plain;
    if (!changed.Contains(key)) return false;
    const Value& value = changed[key];
    constexpr bool canBeNone = !std::is_arithmetic_v<Plain>;
    const Plain* plain = std::get_if<Plain>(&value);
    if (!plain && !(canBeNone && value.IsNull())) {
        Log::Warning("the room's {0} is of another type", key);
        return false;
    }
    return Contained(key, [&] { take(RoomValue<T>::Read(plain ? *plain : Plain())); });
}

// A record that says that the player has no such thing.
template <class Record>
bool IsNone(const std::shared_ptr<Record>& value) {
    return !value;
}
bool IsNone(const auto&) { return false; }

// These answer whether the member was among the changes.
template <class T>
bool TakeField(const Hashtable& changed, const std::string& key, T& field) {
    return TakeProperty<T>(changed, key, [&](T value) { field = std::move(value); });
}
template <class Name>
bool TakeField(const Hashtable& changed, const std::string& key, std::map<Name, RoomState::Bytes>& field) {
    bool isChanged = false;
    for (int name = 0; name < 10; name++) {
        isChanged |=
            TakeProperty<RoomState::Bytes>(changed, key + std::to_string(name), [&](RoomState::Bytes value) {
                if (value.empty()) {
                    field.erase(static_cast<Name>(name));
                } else {
                    field[static_cast<Name>(name)] = std::move(value);
                }
            });
    }
    return isChanged;
}
template <class T>
bool TakeField(const Hashtable& changed, const std::string& key, RoomState::PerPlayer<T>& field) {
    bool isChanged = false;
    for (int id : Numbers()) {
        isChanged |= TakeProperty<T>(changed, key + std::to_string(id), [&](T value) {
            if (IsNone(value)) {
                field.erase(id);
            } else {
                field[id] = std::move(value);
            }
        });
    }
    return isChanged;
}

}  // namespace

int OwnNumber() {
    const bool isAlone = ReplayRecord::replayMode == ReplayMode::SINGLE_PLAYER;
    return isAlone ? 1 : QuillonNetwork::player().ID();
}

int32_t NewSeed() {
    const int64_t now = Clock::UnixMilliseconds();  // allowed: one client asks, and all hear the answer
    return static_cast<int32_t>(now * 10'000);
}

void RoomProperties::Publish(const Hashtable& expected) const {
    QuillonNetwork::SetRoomCustomProperties(table, expected);
}

void SetNotReady(RoomProperties& properties) {
    properties.table["isSend"] = false;
    properties.table["isReadyAll"] = int32_t{0};
    properties.Set(&RoomState::playTime, -1);
}

RoomCustomDataManager::RoomCustomDataManager() = default;
RoomCustomDataManager::~RoomCustomDataManager() = default;

void RoomCustomDataManager::Init() {
    NetSystemManager::AddListener<C2S_Chat>(On(this, &RoomCustomDataManager::OnChatCallBack));
    NetSystemManager::OnRoomCustomDataReceive().Add(
        On(this, &RoomCustomDataManager::OnRoomCustomDataReceive));
    QuillonNetwork::OnQuillonCustomRoomPropertiesChanged.Add(
        On(this, &RoomCustomDataManager::OnQuillonCustomRoomPropertiesChanged));
}

// --- What others write

void RoomCustomDataManager::OnQuillonCustomRoomPropertiesChanged(const Hashtable& changed) {
    if (ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY) return;
    const int oldLevel = level;
    // All of it is there before anybody hears of a part of it.
    std::set<std::string> taken;
    ForEachRoomField([&](const char* name, auto member) {
        if (TakeField(changed, name, this->*member)) taken.insert(name);
    });
    auto isNew = [&](auto member) { return taken.contains(RoomProperties::KeyOf(member)); };

    if (isNew(&RoomState::isNewServer)) MyLockvaneManager::IsNewServer = isNewServer;
    auto& events = EventDispatcher::Instance();
    if (isNew(&RoomState::playerSelectLightFactorDic) && QuillonNetwork::networkingPeer &&
        !QuillonNetwork::isMasterClient()) {
        events.Dispatcher("RoomEventOnLightFactorChange");
    }
    if (isNew(&RoomState::difficulty)) events.Dispatcher("RoomDataEventOnDifficulty");
    if (isNew(&RoomState::matchingTime)) events.Dispatcher("RoomDataEventOnMatchingTimeChange");
    if (isNew(&RoomState::chapterDifficulty)) events.Dispatcher("RoomDataEventOnChapterDifficulty");

    if (isNew(&RoomState::curScene)) OnSceneChange(oldLevel > 0 && level > oldLevel);
    if (!isNew(&RoomState::playTime)) return;
    if (playTime < 1) return MyLockvaneManager::SetPlayTime(playTime);
    // The others are playing already: in this scene, whose beginning was lost with the link, or in the one
    // that is being loaded.
    if (!SceneLoader::IsLoading() && !MyLockvaneManager::HasStopwatch())
        MyLockvaneManager::SetPlayTime(playTime);
    Listeners& afterLoad = SceneLoader::On().afterLoadOnce;
    afterLoad.Remove(On(this, &RoomCustomDataManager::SetPlayTimeInNextScene));
    afterLoad.Add(On(this, &RoomCustomDataManager::SetPlayTimeInNextScene));
}

void RoomCustomDataManager::SetPlayTimeInNextScene() { MyLockvaneManager::SetPlayTime(playTime); }

// During a run they stay: the battle reads them, and each client would hear of the loss in another tick.
void RoomCustomDataManager::OnQuillonPlayerDisconnected(QuillonPlayer& otherPlayer) {
    const bool isRun = !SceneName::IsRoomScene() && !SceneName::IsLobby() && !SceneName::IsMain();
    if (ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY || isRun) return;
    const int id = otherPlayer.ID();
    ForEachPlayerField([&](const char*, auto member) { (this->*member).erase(id); });
    std::erase_if(chatList, [&](const C2S_Chat& chat) { return chat.id == id; });
}

void RoomCustomDataManager::OnChatCallBack(const C2S_Chat& chat) {
    constexpr size_t MostLines = 1000;  // nobody reads further back
    if (chat.type != 0) return;
    if (chatList.size() >= MostLines) chatList.erase(chatList.begin());
    chatList.push_back(chat);
}

void RoomCustomDataManager::OnRoomCustomDataReceive(const BaseProtocol& protocol) {
    auto* start = dynamic_cast<const Room_RoomStart*>(&protocol);
    if (start && start->syncedDataSceneName == syncedDataSceneName && hooks->onRoomStart)
        hooks->onRoomStart();
}

// --- What this player brings

void RoomCustomDataManager::SetPlyaerCharacter(const MyRoleData& roleData,
                                               const std::vector<S2C_DailyTaskData>& dailyTasks,
                                               const std::vector<S2C_AchievementData>& achievements,
                                               const AchievementConfigRow* wearing) {
    // Of each: how many numbers follow, its id, and what it has counted.
    Ints tasks, achieved;
    for (auto& task : dailyTasks) {
        if (!task.isFinish) tasks.insert(tasks.end(), {1, task.taskId});
    }
    for (auto& achievement : achievements) {
        achieved.push_back(static_cast<int>(achievement.extraData.size()) + 1);
        achieved.push_back(achievement.achievementId);
        achieved.insert(achieved.end(), achievement.extraData.begin(), achievement.extraData.end());
    }
    RoomProperties properties;
    const int id = OwnNumber();
    properties.Set(&RoomState::playerReviveTimeDic, id, 0);
    properties.Set(&RoomState::playerRoleDataDic, id, std::make_shared<const MyRoleData>(roleData));
    properties.Set(&RoomState::playerDailyTaskDic, id, tasks);
    properties.Set(&RoomState::playerAchievemenetTaskDic, id, achieved);
    properties.Set(&RoomState::playerWearAchievementDic, id, wearing ? wearing->CardConfig : std::string());
    properties.Publish();
}

void RoomCustomDataManager::SetPlayerRelics(const Strings& relics) {
    PublishOwn(&RoomState::playerMyRelicsDic, relics);
}

void RoomCustomDataManager::SetPlayerPet(const MyPetData& petData) {
    PublishOwn(&RoomState::playerMyPetDic, std::make_shared<const MyPetData>(petData));
}

void RoomCustomDataManager::SetPlayerWeapon(const std::string& weaponSerialize) {
    PublishOwn(&RoomState::playerWeaponDic, weaponSerialize);
}

void RoomCustomDataManager::SetPlayerBottle(const Strings& bottles) {
    PublishOwn(&RoomState::playerForgingBottleDic, Join(bottles, "%"));
}

void RoomCustomDataManager::SetPlayerName(int astrolabeLevel) {
    RoomProperties properties;
    const int id = OwnNumber();
    properties.Set(&RoomState::playerNameDic, id, QuillonNetwork::playerName());
    properties.Set(&RoomState::playerDataDic, id, CarriedData());
    properties.Set(&RoomState::playerConnectionStateDic, id, PlayerConnection::Normal);
    properties.Set(&RoomState::playerAIBehaviourTreeDic, id, "");
    properties.Set(&RoomState::playerSelectLightFactorDic, id, Ints());
    properties.Set(&RoomState::playerAstrolabeLevelDic, id, astrolabeLevel);
    properties.Publish();
}

void RoomCustomDataManager::SetPlayerSelectLightFactor(const Ints& factors) {
    PublishOwn(&RoomState::playerSelectLightFactorDic, factors);
}

void RoomCustomDataManager::SetPlayerAppearance(const Appearance& appearance) {
    RoomProperties properties;
    const int id = OwnNumber();
    properties.Set(&RoomState::PlayerOutEffectDic, id, appearance.outEffect);
    properties.Set(&RoomState::PlayerShipEffectDic, id, appearance.shipEffect);
    properties.Set(&RoomState::PlayerTrailEffectDic, id, appearance.trailEffect);
    properties.Set(&RoomState::PlayerHeadFrameDic, id, appearance.headFrame);
    properties.Set(&RoomState::playerTitleDic, id, appearance.titles);
    properties.Publish();
}

void RoomCustomDataManager::SetPlayerRandomCardPackage(const Ints& cardPackages) {
    PublishOwn(&RoomState::playerTotalRandomCardPackageDic, cardPackages);
}

void RoomCustomDataManager::SetPlayerNewCardPackage(const Ints& cards) {
    PublishOwn(&RoomState::playerNewCardPackageDic, cards);
}

void RoomCustomDataManager::SetPlayerRandomRewardTimes(int times) {
    PublishOwn(&RoomState::randomCardRewardTimesDic, times);
}

void RoomCustomDataManager::SetPlayerSeasonData(const MySeasonData& seasonData) {
    constexpr int SeasonAdventure = 8;
    if (gameType != SeasonAdventure) return;
    PublishOwn(&RoomState::seasonDataDic, std::make_shared<const MySeasonData>(seasonData));
}

// --- What holds for the room

void RoomCustomDataManager::SetGameType(int value) { Publish(&RoomState::gameType, value); }
void RoomCustomDataManager::SetDifficulty(int value) { Publish(&RoomState::difficulty, value); }
void RoomCustomDataManager::SetPlayerSelectChapterDifficulty(int value) {
    Publish(&RoomState::chapterDifficulty, value);
}
void RoomCustomDataManager::SetEchoDreamTime(int value) { Publish(&RoomState::echoDreamCurrentTime, value); }
void RoomCustomDataManager::SetEchoDreamSelectedRewards(const std::string& value) {
    Publish(&RoomState::echoDreamSelectedRewards, value);
}
void RoomCustomDataManager::SetLightFactor(const Ints& value) { Publish(&RoomState::lightFactor, value); }
void RoomCustomDataManager::SetDarkFactor(const Ints& value) { Publish(&RoomState::darkFactor, value); }

void RoomCustomDataManager::SetEditorCustomSetting(EditorCustomSetting setting, const Bytes& value) {
    RoomProperties properties;
    properties.Set(&RoomState::editorCustomSettingDic, setting, value);
    properties.Publish();
}

void RoomCustomDataManager::SetSceneConfig(const std::string& sceneConfig) {
    Strings scenes = randomsceneconfig;
    scenes.push_back(sceneConfig);
    Publish(&RoomState::randomsceneconfig, scenes);
}

void RoomCustomDataManager::SetMatchingTime(int value) {
    Publish(&RoomState::matchingTime, value);
    QuillonNetwork::SendOutgoingCommands();
}

void RoomCustomDataManager::KickOutPlayerServer(int id) {
    const std::string key = "PlayerConnectionStateServer" + std::to_string(id);
    QuillonNetwork::SetRoomCustomProperties({{key, static_cast<int32_t>(PlayerConnection::KickOut)}});
    QuillonNetwork::SendOutgoingCommands();
}

// --- Rooms

RoomOptions RoomCustomDataManager::GetBaseRoomOptions(const std::string& roomName, int gameType,
                                                      int difficulty, const std::string& gameConfig,
                                                      int period) {
    const int seed = NewSeed();
    const LockvaneConfig& lockstep = LockvaneManager::ActiveConfig();
    RoomProperties properties;
    properties.Set(&RoomState::startTime, 0);
    properties.Set(&RoomState::firstRandomSeed, seed);
    properties.Set(&RoomState::randomSeed, seed);
    properties.Set(&RoomState::isNewServer, false);
    properties.Set(&RoomState::playTime, 0);
    properties.Set(&RoomState::level, 1);
    properties.Set(&RoomState::bigMapPathIndex, 0);
    properties.Set(&RoomState::lastGameTicks, 0);
    properties.Set(&RoomState::totalGameTicks, 0);
    properties.Set(&RoomState::matchingTime, -1);
    properties.Set(&RoomState::roomName, roomName);
    properties.Set(&RoomState::syncedDataSceneName, std::to_string(seed));
    properties.Set(&RoomState::isRoomSceneEnter, SceneName::IsLobby());
    // Only the server reads these.
    properties.table["isReadyAll"] = int32_t{0};
    properties.table["isSend"] = false;
    properties.table["RoomCode"] = std::string();
    properties.table["stepDeltaTime"] = int32_t{LockvaneManager::DeltaMilliTime()};
    properties.table["syncWindow"] = int32_t{lockstep.syncWindow};

    RoomOptions options;
    options.publishUserIdField = true;
    options.PlayerTtl = 10'000;
    options.EmptyRoomTtl = 60'000;
    options.CustomRoomProperties = std::move(properties.table);
    GetBaseRoomOptionsByGameType(options.CustomRoomProperties, gameType, difficulty, gameConfig, period);
    return options;
}

void RoomCustomDataManager::GetBaseRoomOptionsByGameType(Hashtable& table, int gameType, int difficulty,
                                                         const std::string& gameConfig, int period) {
    RoomProperties properties{std::move(table)};
    properties.Set(&RoomState::gameType, gameType);
    properties.Set(&RoomState::difficulty, difficulty);
    properties.Set(&RoomState::gameConfig, gameConfig);
    if (gameType == GameType::Tower) properties.Set(&RoomState::towerCurrent, period);
    if (gameType == GameType::DeepDark) properties.Set(&RoomState::deepDarkCurrent, period);
    if (gameType == GameType::IDB) properties.Set(&RoomState::idbCurrent, period);
    if (gameType == GameType::EchoDream) properties.Set(&RoomState::echoDreamCurrentNode, period);
    table = std::move(properties.table);
}

void RoomCustomDataManager::ResetServerProperty(bool isCloseOpen) {
    if (!QuillonNetwork::inRoom()) return;
    QuillonNetwork::networkingPeer->OpRemoveCompleteCache();
    if (isCloseOpen) {
        QuillonNetwork::room()->SetIsOpen(false);
        QuillonNetwork::room()->SetIsVisible(false);
        QuillonNetwork::SetRoomCustomProperties({{"CustomPlayerTtl", int32_t{-1}}});
    }
    RoomProperties properties, expected;
    SetNotReady(properties);
    properties.Set(&RoomState::syncedDataSceneName, std::to_string(NewSeed()));
    // Of several who reset the same scene only the first one does.
    expected.Set(&RoomState::syncedDataSceneName, syncedDataSceneName);
    properties.Publish(expected.table);
}

}  // namespace vobrk
