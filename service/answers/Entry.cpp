// The name and the inviter of a new account, the clock, and the room that a player may return to.
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SystemMessages.h"
#include "service/HostedRoom.h"
#include "service/MessageHandler.h"
#include "service/answers/Profile.h"

namespace vobrk {

namespace {

void SetName(Accounts& accounts, const std::string& uid, const std::string& name) {
    Account account = accounts.Find(uid).value();
    if (account.nickname == name) return;  // the answer may have been lost
    if (!account.nickname.empty()) throw Refused{ApiMessage::WrongRequest};
    Profile::CheckName(accounts, uid, name);
    account.nickname = name;
    accounts.Change(account);
}

// Only beginners can name an inviter: others would bring each other rewards for what they have done already.
void SetInviter(Service& service, const std::string& uid, const std::string& inviter, bool isCheck) {
    constexpr int firstRank = 1;
    if (service.profiles.Of(uid).hunterLevel > firstRank) throw Refused{ApiMessage::WrongRequest};
    Accounts& accounts = service.accounts;
    Account account = accounts.Find(uid).value();
    if (!inviter.empty() && account.bindCode == inviter) return;  // the answer may have been lost
    if (inviter == uid || !account.bindCode.empty() || !accounts.Find(inviter))
        throw Refused{ApiMessage::NoSuchInviter};
    account.bindCode = inviter;
    if (!isCheck) accounts.Change(account);
}

void OnSubmitName(Service& service, Session& session, const C2S_SubmitName& request) {
    S2C_SubmitName reply;
    reply.nickname = request.nickname;
    reply.rtCode = service.Step([&] { SetName(service.accounts, session.uid, request.nickname); });
    if (reply.rtCode == ApiMessage::Success) session.hasName = true;
    Tell(session, reply);
}

void OnSubmitInviteCode(Service& service, Session& session, const C2S_SubmitInviteCode& request) {
    bool isCheck = request.isCheck != 0;
    S2C_SubmitInviteCode reply;
    reply.rtCode = service.Step([&] { SetInviter(service, session.uid, request.inviteCode, isCheck); });
    if (reply.rtCode == ApiMessage::Success) reply.inviteCode = request.inviteCode;
    // A client that only checks sees from the empty code that there is no such inviter.
    if (isCheck && reply.rtCode == ApiMessage::NoSuchInviter) reply.rtCode = ApiMessage::Success;
    Tell(session, reply);
}

void OnTimeCheck(Service&, Session& session, const C2S_TimeCheck& request) {
    S2C_TimeCheck reply;
    reply.cTime = request.cTime;
    reply.sTime = Service::PlayClock();
    Tell(session, reply);
}

void OnCheckUser(Service& service, Session& session, const C2S_CheckUser& request) {
    HostedRoom* room = service.FindRoom(request.gameId);
    S2C_CheckUser reply;
    reply.rtCode = ApiMessage::Success;
    reply.isIn = room && room->HasPlace(session.uid) && room->CanTake(session);
    Tell(session, reply);
}

const MessageHandler submitName(&OnSubmitName), submitInviteCode(&OnSubmitInviteCode),
    timeCheck(&OnTimeCheck), checkUser(&OnCheckUser);

}  // namespace

}  // namespace vobrk
