#include "game/account/connection/LogUtils.h"

#include "game/account/connection/LogManager.h"
#include "game/core/SceneName.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk::LogUtils {

namespace {

std::string ModeName(int gameType, int difficulty) {
    switch (gameType) {
        case 1:
            return "历练";
        case 2:
            return Text("主线第{0}章", difficulty + 1);
        case 3:
            return "傀儡之城";
        case 4:
            return "魅影剧场";
        case 5:
            return "暗黑残响";
        case 6:
            return "限时活动副本";
        case 7:
            return "商周之战";
        case 8:
            return "赛季";
        case 12:
            return "仙魔战场";
        case 13:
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
