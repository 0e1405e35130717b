#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/FirstRanks.h"
#include "game/core/SceneName.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PlayerReturnMessages.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

void Report(int event, std::vector<std::string> values, const S2C_OpenBox& goods) {
    values.insert(values.begin(), "0");
    values.insert(values.end(),
                  {Join(goods.typeArray, ";"), Join(goods.configArray, ";"), Join(goods.numArray, ";")});
    LogManager::LogEventToServer(event, values);
}

void HearReturning() {
    // A new day may begin in the town, and a device may have slept there for weeks.
    OnSuccess<S2C_Login>([](auto& user, auto&) {
        if (SceneName::IsLobby() && user.hunterLevel >= FirstRanks::returning) Send(C2S_PlayerReturn());
    });
    OnAny<S2C_PlayerReturn>([](auto& user, auto& reply) {
        user.playerReturnData = reply;
        Raise(Event::OnPlayerReturn, reply.isPlayerReturn && reply.isFirstTimeOpen);
        Raise(Event::OnPlayerReturnEntrance);
    });
    OnSuccess<S2C_PlayerReturnDailySign>([](auto& user, auto& reply) {
        user.playerReturnFinishDailySign = reply.finishDailySignDay;
        user.isPlayerReturnFinishDailySign = reply.isFinishDailySign;
        Mark("PlayerReturn_CheckIn");
        if (reply.itemData.typeArray.empty()) return;  // nothing was taken: the player only looked
        Report(30042, {std::to_string(reply.finishDailySignDay)}, reply.itemData);
        UIUtils::NewOpenBox(reply.itemData);
    });
    OnSuccess<S2C_PlayerReturnBattlePass>([](auto& user, auto& reply) {
        user.playerReturnBattlePassData = reply;
        Mark("PlayerReturn_BattlePass");
    });
    OnSuccess<S2C_PlayerReturnBattlePassGain>([](auto& user, auto& reply) {
        S2C_PlayerReturnBattlePass& pass = user.playerReturnBattlePassData;
        pass.battlePassItem = reply.battlePassItem;
        pass.battlePassSpecialItem = reply.battlePassSpecialItem;
        Mark("PlayerReturn_BattlePass");
        const char* tracks = pass.battlePassBuyType == 1 ? "2" : "1";
        Report(30043, {std::to_string(pass.battlePassLevel), tracks}, reply.itemData);
        UIUtils::NewOpenBox(reply.itemData);
    });
    OnSuccess<S2C_PlayerReturnTask>([](auto& user, auto& reply) {
        user.playerReturnTotalActive = reply.dayExp;
        user.playerReturnDailyTaskData = reply.playerReturnTask;
        user.playerReturnBattlePassData.battlePassLevel = reply.battlePassLevel;
        user.playerReturnBattlePassData.battlePassExp = reply.battlePassExp;
        Mark("PlayerReturn_Task", "PlayerReturn_BattlePass");
    });
}

const Hearer registered(&HearReturning);

}  // namespace

}  // namespace vobrk::Answers
