#include "engine/base/Protocol16.h"
#include "engine/world/SceneLoader.h"
#include "game/config/GameType.h"
#include "game/config/LightFactors.h"
#include "game/config/tables/BigMaps.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Scenes.h"
#include "game/config/tables/Settings.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/OneClientsDraw.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomFields.h"

// How a run goes from scene to scene.
namespace vobrk {

namespace {

template <class T>
std::vector<T> With(std::vector<T> list, T item) {
    list.push_back(std::move(item));
    return list;
}

bool IsReplay() { return ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY; }

// Draws different packages, each with its own probability. Returns all of them if there are only a few.
std::vector<int> DrawPackages(const std::vector<int>& packages, int count) {
    if (static_cast<int>(packages.size()) <= count) return packages;
    std::vector<int> probabilities, picked, drawn;
    for (int package : packages) {
        auto* row = CardPackageConfig::Instance->GetAt(package);
        probabilities.push_back(row ? row->PackageProbability : 0);
    }
    Utils::CalculateProbability(probabilities, count, picked, -1, OneClientsDraw);
    for (int index : picked) drawn.push_back(packages[index]);
    return drawn;
}

}  // namespace

void RoomCustomDataManager::SetScene(const std::string& sceneName, bool setSyncedDataSceneName) {
    if (IsReplay()) {
        if (hooks->loadReplay) hooks->loadReplay();
        return;
    }
    RoomProperties properties, expected;
    if (auto* longMap = LongBigMapConfig::Instance->TryGet(sceneName)) {
        // These determine its first stage.
        specialMapRow = longMap->ID;
        difficulty = longMap->Difficulty;
        properties.Set(&RoomState::specialMapRow, specialMapRow);
        properties.Set(&RoomState::difficulty, difficulty);
        SelectNextLongMap(properties);
    } else {
        properties.Set(&RoomState::curScene, sceneName);
        if (!SceneName::IsRoomScene(sceneName)) SetSelectRandomCardPackage(properties);
    }
    if (setSyncedDataSceneName) properties.Set(&RoomState::syncedDataSceneName, std::to_string(NewSeed()));
    properties.Set(&RoomState::enterSceneName, Strings{properties.Scene()});
    const Ints factors = Of(playerSelectLightFactorDic, OwnNumber());
    if (!factors.empty())
        properties.Set(&RoomState::lightFactor, HasLightFactors(gameType, difficulty) ? factors : Ints());
    // Makes sure that a run which has already begun doesn't begin again.
    if (SceneName::IsRoomScene() || SceneName::IsMain()) expected.Set(&RoomState::level, 1);
    properties.Publish(expected.table);
}

void RoomCustomDataManager::ChangeSceneInGame(const std::string& fromScene, const std::string& sceneName,
                                              const std::string& specialSceneName) {
    if (syncedDataSceneName != fromScene) return;
    RoomProperties properties, expected;
    LeaveScene(properties, sceneName, specialSceneName);
    expected.Set(&RoomState::syncedDataSceneName, fromScene);
    properties.Publish(expected.table);
}

void RoomCustomDataManager::LeaveScene(RoomProperties& properties, const std::string& sceneName,
                                       const std::string& specialSceneName) const {
    SetNotReady(properties);
    properties.Set(&RoomState::level, level + 1);
    properties.Set(&RoomState::finishSceneName, With(finishSceneName, SceneName::current()));
    properties.Set(&RoomState::darkFactor, darkFactor);

    for (const LeavingPlayer& player :
         hooks->leavingPlayers ? hooks->leavingPlayers() : std::vector<LeavingPlayer>()) {
        const int id = player.id;
        properties.Set(&RoomState::playerReviveTimeDic, id, Of(playerReviveTimeDic, id) + player.reviveTime);
        properties.Set(&RoomState::playerConnectionStateDic, id, player.connection);
        if (!player.aiTree.empty()) properties.Set(&RoomState::playerAIBehaviourTreeDic, id, player.aiTree);
        properties.Set(&RoomState::playerDataDic, id, player.playerData);
        properties.Set(&RoomState::randomCardRewardTimesDic, id, player.randomCardRewardTimes);
        if (player.selectedCardPackageCard.empty()) continue;
        const int card = CardConfig::Instance->TryGetListIndex(player.selectedCardPackageCard);
        if (card < 0) continue;
        properties.Set(&RoomState::playerSelectedCardPackageCardDic, id,
                       With(Of(playerSelectedCardPackageCardDic, id), card));
    }

    const int ticks = MyLockvaneManager::TrueTicks();
    properties.Set(&RoomState::randomSeed, static_cast<int>(static_cast<uint32_t>(NewSeed()) +
                                                            static_cast<uint32_t>(LockvaneManager::Ticks())));
    properties.Set(&RoomState::lastGameTicks, ticks);
    properties.Set(&RoomState::totalGameTicks, totalGameTicks + ticks);
    if (gameType == GameType::DeepDark && SceneName::IsDeepDark() && !SceneName::IsDeepDarkTown()) {
        properties.Set(&RoomState::deepDarkGameTicks, deepDarkGameTicks + ticks);
    }
    for (ICustomSerializeInGameScene* saver : *CustomSerializeList) {
        properties.Set(&RoomState::customSerializeDic, saver->customSerializeName(), saver->Serialize());
    }
    properties.Set(&RoomState::syncedDataSceneName, std::to_string(NewSeed()));

    std::string next = sceneName;
    if (!specialSceneName.empty()) {
        next = specialSceneName;
        properties.Set(&RoomState::specialScene, With(specialScene, next));
    } else if (next.empty() && gameType == GameType::LongMap) {
        SelectNextLongMap(properties);
        next = properties.Scene();
    }
    properties.Set(&RoomState::curScene, next);
    properties.Set(&RoomState::enterSceneName, With(enterSceneName, next));

    if (!ReplayRecord::IsAlone()) QuillonNetwork::networkingPeer->OpRemoveCompleteCache();
}

void RoomCustomDataManager::OnSceneChange(bool isNextLevel) {
    if (Of(playerConnectionStateDic, OwnNumber()) == PlayerConnection::KickOut)  // has no seat there
        return Raise(EventName::RoomEvent::OnThrownOut);
    // In these modes the next scene may have the same name, even within a level.
    const bool isOften = gameType == GameType::EchoDream || curScene.starts_with("Test");
    if (curScene == SceneName::current() && !isNextLevel && !isOften) return;
    if (SceneName::IsRoomScene() && !SceneName::IsRoomScene(curScene) && hooks->onEnterRun)
        hooks->onEnterRun();
    if (hooks->onSceneChange) hooks->onSceneChange(curScene);
    if (!ReplayRecord::IsAlone()) QuillonNetwork::SendOutgoingCommands();
    SceneLoader::Load(curScene, true);
}

// --- One client draws these; the others read what it wrote

std::string RoomCustomDataManager::GetSceneInMapRandomConfig(const std::string& mapRandomConfigID,
                                                             bool isFirst) const {
    const std::string key = Text("{0}_{1}_{2}", mapRandomConfigID, difficulty, isFirst ? 0 : level);
    auto* row = MapRandomConfig::Instance->TryGet(key);
    if (!row) return {};
    Strings scenes;
    Ints probabilities;
    for (size_t i = 0; i < row->NextSceneName.size() && i < row->NextSceneProbability.size(); i++) {
        const std::string& scene = row->NextSceneName[i];
        if (!isFirst && row->ExcludePlayedScene && Utils::ArrayContain(enterSceneName, scene)) continue;
        scenes.push_back(scene);
        probabilities.push_back(row->NextSceneProbability[i]);
    }
    return scenes.empty() ? std::string()
                          : scenes[Utils::CalculateProbability(probabilities, -1, OneClientsDraw)];
}

void RoomCustomDataManager::SetSelectRandomCardPackage(RoomProperties& properties) const {
    auto setting = [&](EditorCustomSetting name) {
        auto value = editorCustomSettingDic.find(name);
        return value == editorCustomSettingDic.end() ? Bytes() : value->second;
    };
    const Bytes newPackage = setting(EditorCustomSetting::NewCardPackge);
    if (!newPackage.empty() && newPackage[0] == 1) {
        if (level != 1) return;
        for (auto& [id, role] : playerRoleDataDic) {
            properties.Set(&RoomState::playerSelectedCardPackageCardDic, id, Ints());
            properties.Set(&RoomState::playerSelectRandomCardPackageDic, id, Ints());
            properties.Set(&RoomState::playerTotalRandomCardPackageDic, id, Ints());
            if (!playerNewCardPackageDic.contains(id))
                properties.Set(&RoomState::playerNewCardPackageDic, id, Ints());
        }
        return;
    }

    int count = BaseSettingConfig::Instance->Get("CardRandomPackageNum")->Value1;
    if (Bytes bytes = setting(EditorCustomSetting::CustomRandomCardPackageNum); !bytes.empty()) {
        StreamBuffer buffer(std::move(bytes));
        count = Protocol16::DeserializeInteger(buffer);
    }
    for (auto& [id, role] : playerRoleDataDic) {
        properties.Set(&RoomState::playerSelectedCardPackageCardDic, id, Ints());
        auto packages = playerTotalRandomCardPackageDic.find(id);
        if (packages != playerTotalRandomCardPackageDic.end()) {
            properties.Set(&RoomState::playerSelectRandomCardPackageDic, id,
                           DrawPackages(packages->second, count));
        }
    }
}

// --- Leaving the run

void RoomCustomDataManager::LeaveRoom() {
    if (hooks->onLeaveRoom) hooks->onLeaveRoom();
    // A run that is played alone continues from its own record. So this leaves its room for good: from there,
    // the run could be begun again for nothing.
    if (QuillonNetwork::networkingPeer) QuillonNetwork::LeaveRoom(!ReplayRecord::IsAlone());
    if (IsReplay() || ReplayRecord::IsAlone()) return;
    if (SceneName::IsLobby() || SceneName::IsMain()) {
        ClearData();
    } else {
        SinglePlayerEndGame({}, true);
    }
}

void RoomCustomDataManager::SinglePlayerEndGame(const std::string& sceneName, bool useQuillon) {
    ClearData();
    const std::string home = hooks->homeScene ? hooks->homeScene() : std::string(SceneName::Scene_Main);
    SceneLoader::Load(sceneName.empty() ? home : sceneName, useQuillon);
}

void RoomCustomDataManager::SetSceneSingleRecord() { SceneLoader::Load(curScene); }

}  // namespace vobrk
