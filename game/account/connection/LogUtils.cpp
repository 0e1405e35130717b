#include "game/account/connection/LogUtils.h"

#include "game/account/connection/LogManager.h"
#include "game/config/GameType.h"
#include "game/core/SceneName.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk::LogUtils {

namespace {

std::string ModeName(int gameType, int difficulty) {
    switch (gameType) {
        case GameType::Tower:
            return "历练";
        case GameType::LongMap:
            return Text("主线第{0}章", difficulty + 1);
        case GameType::SkyBattle:
            return "傀儡之城";
        case GameType::DreamDrama:
            return "魅影剧场";
        case GameType::DeepDark:
            return "暗黑残响";
        case GameType::ActivityGamePlay:
            return "限时活动副本";
        case GameType::SZBattle:
            return "商周之战";
        case GameType::SeasonAdventure:
            return "赛季";
        case GameType::IDB:
            return "仙魔战场";
        case GameType::EchoDream:
            return "轮回梦境";
        default:
            return "";
    }
}

}  // namespace

void LogNewGameModeChosenEvent(int gameType, int difficulty) {
    if (!QuillonNetwork::room()) return;
    const QuillonPlayer& me = QuillonNetwork::player();
    std::string others;
    for (QuillonPlayer* player : QuillonNetwork::playerList()) {
        if (player->ID() != me.ID()) others += (others.empty() ? "" : ";") + player->UserId;
    }
    LogManager::LogEventToServer(40001, {QuillonNetwork::room()->Name, std::to_string(gameType), others,
                                         me.UserId, std::to_string(difficulty)});
}

void ChangeSceneLog(const std::string& sceneName) {
    const RoomState& run = *RoomCustomDataManager::Instance();
    LogManager::LogEventToServer(40008, {run.roomName, sceneName.empty() ? SceneName::current() : sceneName,
                                         ModeName(run.gameType, run.difficulty)});
}

}  // namespace vobrk::LogUtils
