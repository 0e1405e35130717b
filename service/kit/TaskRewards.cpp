#include "service/kit/TaskRewards.h"

#include <algorithm>

#include "game/protocol/messages/TaskMessages.h"
#include "service/kit/Answer.h"

namespace vobrk::TaskRewards {

namespace {

void OnGetTaskReward(Service& service, Session& session, const C2S_GetTaskRewardByType& request) {
    const auto& all = List::All();
    const auto kind = std::ranges::find(all, request.type, &Kind::type);
    S2C_GetTaskRewardByType reply;
    reply.type = request.type;
    reply.taskIdArray = request.taskIdArray;
    const bool isTaken = Answer(service, session, reply, [&] {
        if (kind == all.end() || request.taskIdArray.empty()) throw Refused{ApiMessage::WrongRequest};
        std::vector<Goods::Good> won;
        for (int task : request.taskIdArray) {
            const auto more = kind->take(service, session.uid, task);
            won.insert(won.end(), more.begin(), more.end());
        }
        reply.itemData = Goods::Give(service, session.uid, won);
    });
    if (!isTaken) return;
    if (kind->onTaken) kind->onTaken(service, session);
    Goods::TellBalances(service, session, reply.itemData);
}

const MessageHandler getTaskReward(&OnGetTaskReward);

}  // namespace

}  // namespace vobrk::TaskRewards
