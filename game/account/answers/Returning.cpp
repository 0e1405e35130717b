#include "game/account/answers/Answers.h"
#include "game/protocol/messages/PlayerReturnMessages.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

void Hear() {
    OnAny<S2C_PlayerReturn>([](auto& user, auto& reply) {
        user.playerReturnData = reply;
        Raise(Event::OnPlayerReturn, reply.isPlayerReturn && reply.isFirstTimeOpen);
        Raise(Event::OnPlayerReturnEntrance);
    });
    OnSuccess<S2C_PlayerReturnDailySign>([](auto& user, auto& reply) {
        user.playerReturnFinishDailySign = reply.finishDailySignDay;
        user.isPlayerReturnFinishDailySign = reply.isFinishDailySign;
    });
    OnSuccess<S2C_PlayerReturnBattlePass>([](auto& user, auto& reply) {
        user.playerReturnBattlePassData = reply;
        Mark("PlayerReturn_BattlePass");
    });
    OnSuccess<S2C_PlayerReturnTask>([](auto& user, auto& reply) {
        user.playerReturnTotalActive = reply.dayExp;
        user.playerReturnDailyTaskData = reply.playerReturnTask;
    });
}

const Hearer returning(&Hear);

}  // namespace

}  // namespace vobrk::Answers
