#pragma once
#include "game/protocol/ApiMessage.h"
#include "service/MessageHandler.h"

namespace vobrk {

// Does the work in one step and tells the client the result. If the step is refused, everything that it has
// written into the reply is undone, too. True if the work was done: then balances may follow.
//     S2C_OpenMailTreasure reply;
//     reply.mailId = request.mailId;
//     if (Answer(service, session, reply, [&] { goods = Letters::Open(service, session.uid, request.mailId);
//     }))
//         Goods::TellBalances(service, session, goods);
template <class Reply>
bool Answer(Service& service, const Session& session, Reply& reply, const std::function<void()>& work) {
    const Reply before = reply;
    const int16_t returnCode = service.Step(work);
    if (returnCode != ApiMessage::Success) reply = before;
    reply.rtCode = returnCode;
    Tell(session, reply);
    return returnCode == ApiMessage::Success;
}

}  // namespace vobrk
