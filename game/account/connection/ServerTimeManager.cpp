#include "game/account/connection/ServerTimeManager.h"

#include "engine/base/Clock.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"

namespace vobrk {

ServerTimeManager::ServerTimeManager() {
    NetSystemManager::AddListener<S2C_TimeCheck>(On(this, &ServerTimeManager::OnTimeCheckBack));
}

void ServerTimeManager::CheckServerTime() {
    C2S_TimeCheck question;
    question.cTime = Clock::Milliseconds();  // comes back as it is; a clock that never jumps
    NetSystemManager::SendMessage(question);
    QuillonNetwork::SendOutgoingCommands();
}

int64_t ServerTimeManager::curServerTime() const {
    return answeredAt ? serverTime + Clock::Milliseconds() - *answeredAt : 0;
}

// The answer was on its way for half of the time since the question.
void ServerTimeManager::OnTimeCheckBack(const S2C_TimeCheck& reply) {
    answeredAt = Clock::Milliseconds();
    serverTime = reply.sTime + (*answeredAt - reply.cTime) / 2;
}

}  // namespace vobrk
