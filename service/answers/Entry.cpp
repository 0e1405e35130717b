// The name and the inviter of a new account, the clock, and the room that a player may return to.
#include "engine/base/Utf8.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/SystemMessages.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

constexpr int wrongRequest = 4001, wrongName = 4005, takenName = 4006, noSuchInviter = 4082;

int16_t CheckName(const Service& service, const Account& account, const std::string& name) {
    if (!account.nickname.empty() && account.nickname != name) return wrongRequest;
    int length = Utf16Length(name);
    if (length < 3 || length > 16) return wrongName;
    const Account* owner = service.accounts.FindByName(name);
    return owner && owner != &account ? takenName : ApiMessage::Success;
}

void OnSubmitName(Service& service, Session& session, const C2S_SubmitName& request) {
    S2C_SubmitName reply;
    reply.nickname = request.nickname;
    reply.rtCode = CheckName(service, *service.accounts.Find(session.uid), request.nickname);
    if (reply.rtCode == ApiMessage::Success) {
        reply.rtCode = Store([&] {
            service.accounts.Change(session.uid,
                                    [&](Account& account) { account.nickname = request.nickname; });
        });
    }
    Tell(session, reply);
}

void OnSubmitInviteCode(Service& service, Session& session, const C2S_SubmitInviteCode& request) {
    const Account* inviter = service.accounts.Find(request.inviteCode);
    bool isUsable =
        inviter && inviter->uid != session.uid && service.accounts.Find(session.uid)->bindCode.empty();
    S2C_SubmitInviteCode reply;
    reply.rtCode = ApiMessage::Success;
    if (isUsable) {
        reply.inviteCode = request.inviteCode;
        if (request.isCheck == 0) {
            reply.rtCode = Store([&] {
                service.accounts.Change(session.uid,
                                        [&](Account& account) { account.bindCode = request.inviteCode; });
            });
        }
    } else if (request.isCheck == 0) {
        reply.rtCode = noSuchInviter;
    }
    Tell(session, reply);
}

void OnTimeCheck(Service& service, Session& session, const C2S_TimeCheck& request) {
    S2C_TimeCheck reply;
    reply.cTime = request.cTime;
    reply.sTime = service.Now();
    Tell(session, reply);
}

void OnCheckUser(Service& service, Session& session, const C2S_CheckUser& request) {
    HostedRoom* room = service.FindRoom(request.gameId);
    S2C_CheckUser reply;
    reply.rtCode = ApiMessage::Success;
    reply.isIn = room && room->HasPlace(session.uid);
    Tell(session, reply);
}

const MessageHandler submitName(&OnSubmitName), submitInviteCode(&OnSubmitInviteCode),
    timeCheck(&OnTimeCheck), checkUser(&OnCheckUser);

}  // namespace

}  // namespace vobrk
