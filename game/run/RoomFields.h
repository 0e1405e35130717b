#pragma once
#include "game/online/ClientCodes.h"
#include "game/online/Hashtable.h"
#include "game/run/RoomState.h"

namespace vobrk {

// Calls `visit` for each member of RoomState, with the name of its room property, in the order in which
// members are stored. If there is one property for each player, the player's number follows the name. For a
// table by names, the number of the name follows.
template <class Visit>
void ForEachRoomField(Visit&& visit) {
    visit("PlayerName", &RoomState::playerNameDic);
    visit("isNewServer", &RoomState::isNewServer);
    visit("startTime", &RoomState::startTime);
    visit("FirstRandomSeed", &RoomState::firstRandomSeed);
    visit("randomSeed", &RoomState::randomSeed);
    visit("playTime", &RoomState::playTime);
    visit("PlayerReviveTime", &RoomState::playerReviveTimeDic);
    visit("sceneName", &RoomState::curScene);
    visit("RoomName", &RoomState::roomName);
    visit("playerData", &RoomState::playerDataDic);
    visit("level", &RoomState::level);
    visit("BigMapPathIndex", &RoomState::bigMapPathIndex);
    visit("LastGameTicks", &RoomState::lastGameTicks);
    visit("TotalGameTicks", &RoomState::totalGameTicks);
    visit("DeepDarkGameTicks", &RoomState::deepDarkGameTicks);
    visit("EnterSceneName", &RoomState::enterSceneName);
    visit("CustomSerialize", &RoomState::customSerializeDic);
    visit("EditorRoomCustomSetting", &RoomState::editorCustomSettingDic);
    visit("BigMapName", &RoomState::bigMapName);
    visit("MatchingTime", &RoomState::matchingTime);
    visit("FinishSceneName", &RoomState::finishSceneName);
    visit(RoomKey::GameType, &RoomState::gameType);
    visit(RoomKey::GameConfig, &RoomState::gameConfig);
    visit("Difficulty", &RoomState::difficulty);
    visit("PlayerRoleData", &RoomState::playerRoleDataDic);
    visit("PlayerRelicsData", &RoomState::playerMyRelicsDic);
    visit("DailyTask", &RoomState::playerDailyTaskDic);
    visit("AchievemenetTask", &RoomState::playerAchievemenetTaskDic);
    visit("WearAchievement", &RoomState::playerWearAchievementDic);
    visit("PlayerWeapon", &RoomState::playerWeaponDic);
    visit("PlayerForgingBottle", &RoomState::playerForgingBottleDic);
    visit("RandomCardPackage", &RoomState::playerTotalRandomCardPackageDic);
    visit("SelectRandomCardPackage", &RoomState::playerSelectRandomCardPackageDic);
    visit("SelectedCardPackageCard", &RoomState::playerSelectedCardPackageCardDic);
    visit("ChapterDifficulty", &RoomState::chapterDifficulty);
    visit("SpecialScene", &RoomState::specialScene);
    visit("SyncedDataSceneName", &RoomState::syncedDataSceneName);
    visit("IsRoomSceneEnter", &RoomState::isRoomSceneEnter);
    visit("SpecialMapRow", &RoomState::specialMapRow);
    visit("SpecialMapIntArray", &RoomState::specialMapIntArray);
    visit("SpecialMapInt", &RoomState::specialMapInt);
    visit("HookCardRewardRandomConfig", &RoomState::hookCardRewardRandomConfig);
    visit("PlayerConnectionState", &RoomState::playerConnectionStateDic);
    visit("AIBehaviourTree", &RoomState::playerAIBehaviourTreeDic);
    visit("NewCardPackage", &RoomState::playerNewCardPackageDic);
    visit("LightFactor", &RoomState::lightFactor);
    visit("DarkFactor", &RoomState::darkFactor);
    visit("PlayerSelectLightFactor", &RoomState::playerSelectLightFactorDic);
    visit("PlayerAstrolabeLevel", &RoomState::playerAstrolabeLevelDic);
    visit("TowerCurrent", &RoomState::towerCurrent);
    visit("DeepDarkCurrent", &RoomState::deepDarkCurrent);
    visit("PlayerPetData", &RoomState::playerMyPetDic);
    visit("PlayerOutEffect", &RoomState::PlayerOutEffectDic);
    visit("PlayerShipEffect", &RoomState::PlayerShipEffectDic);
    visit("PlayerTrailEffect", &RoomState::PlayerTrailEffectDic);
    visit("PlayerHeadFrame", &RoomState::PlayerHeadFrameDic);
    visit("PlayerTitle", &RoomState::playerTitleDic);
    visit("curpath", &RoomState::curPath);
    visit("curposindex", &RoomState::curposIndex);
    visit("alllevelconfig", &RoomState::allLevelConfig);
    visit("RandomSceneCongig", &RoomState::randomsceneconfig);
    visit("RandomCardRewardTimes", &RoomState::randomCardRewardTimesDic);
    visit("SeasonData", &RoomState::seasonDataDic);
    visit("IDBCurrent", &RoomState::idbCurrent);
    visit("EchoDreamCurrentNode", &RoomState::echoDreamCurrentNode);
    visit("EchoDreamCurrentTime", &RoomState::echoDreamCurrentTime);
    visit("EchoDreamSelectedRewards", &RoomState::echoDreamSelectedRewards);
    visit("MasterClientID", &RoomState::masterClientID);
}

template <class Member>
constexpr bool IsPerPlayer = false;
template <class T>
constexpr bool IsPerPlayer<std::map<int, T> RoomState::*> = true;

// The same for those that have a value for each player.
template <class Visit>
void ForEachPlayerField(Visit&& visit) {
    ForEachRoomField([&](const char* name, auto member) {
        if constexpr (IsPerPlayer<decltype(member)>) visit(name, member);
    });
}

// How a member is sent and stored: as one of a few plain types. Read throws if the value is impossible.
template <class T>
struct RoomValue {
    using Plain = T;
    static const T& Write(const T& value) { return value; }
    static T Read(const T& value) { return value; }
};
template <>
struct RoomValue<PlayerConnection> {
    using Plain = int32_t;
    static int32_t Write(PlayerConnection value) { return static_cast<int32_t>(value); }
    static PlayerConnection Read(int32_t value) { return static_cast<PlayerConnection>(value); }
};
template <>
struct RoomValue<CarriedData> {
    using Plain = std::string;
    static std::string Write(const CarriedData& value) { return PlayerDataSerializeUtil::Serialize(value); }
    static CarriedData Read(const std::string& value) { return PlayerDataSerializeUtil::Deserialize(value); }
};
template <class Record>
struct RoomValue<std::shared_ptr<const Record>> {
    using Plain = std::vector<uint8_t>;
    static Plain Write(const std::shared_ptr<const Record>& value);
    static std::shared_ptr<const Record> Read(const Plain& value);  // none: the player has no such thing
};

// The properties that are to be written. Members of RoomState name them.
class RoomProperties {
public:
    Hashtable table;
    // If there are expected values, it only writes if the room still has them.
    void Publish(const Hashtable& expected = {}) const;
    std::string Scene() const { return table.Get(KeyOf(&RoomState::curScene), std::string()); }  // to go to

    template <class T, class Value>
    void Set(T RoomState::*member, const Value& value) {
        table[KeyOf(member)] = Plain<T>(value);
    }
    template <class T, class Value>
    void Set(RoomState::PerPlayer<T> RoomState::*member, int id, const Value& value) {
        table[KeyOf(member) + std::to_string(id)] = Plain<T>(value);
    }
    template <class Name>
    void Set(std::map<Name, RoomState::Bytes> RoomState::*member, Name name, const RoomState::Bytes& value) {
        table[KeyOf(member) + std::to_string(static_cast<int>(name))] = value;
    }

    template <class T>
    static std::string KeyOf(T RoomState::*member) {
        std::string key;
        ForEachRoomField([&](const char* name, auto candidate) {
            if constexpr (std::is_same_v<decltype(candidate), T RoomState::*>) {
                if (candidate == member) key = name;
            }
        });
        return key;
    }

private:
    template <class T>
    static typename RoomValue<T>::Plain Plain(const T& value) {
        return RoomValue<T>::Write(value);
    }
};

int OwnNumber();  // this player's

// Returns another number each time. It is used for random numbers, and to tell a scene from the last one.
int32_t NewSeed();

// Resets what the service counts for each scene.
void SetNotReady(RoomProperties& properties);

}  // namespace vobrk
