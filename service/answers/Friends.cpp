#include "game/protocol/messages/FriendMessages.h"

#include "game/protocol/ApiMessage.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

constexpr int noSuchPlayer = 4007, areFriends = 4008, isOffline = 4009, isOneself = 4012, noSuchFriend = 4080;

void OnFriendAdd(Service& service, Session& session, const C2S_FriendAdd& request) {
    std::optional<Account> target = service.accounts.FindByName(request.targetName);
    Session* other = target ? service.FindSession(target->uid) : nullptr;
    S2C_FriendAdd reply;
    reply.rtCode = !target                                                 ? noSuchPlayer
                   : target->uid == session.uid                            ? isOneself
                   : service.accounts.AreFriends(session.uid, target->uid) ? areFriends
                   : !other                                                ? isOffline
                                                                           : ApiMessage::Success;
    Tell(session, reply);
    if (reply.rtCode != ApiMessage::Success) return;

    other->askedByFriends.insert(session.uid);
    S2C_FriendAddTarget question;
    question.rtCode = ApiMessage::Success;
    question.proposerId = session.uid;
    question.proposerName = service.accounts.Find(session.uid).value().nickname;
    Tell(*other, question);
}

void OnFriendConfirm(Service& service, Session& session, const C2S_FriendConfirm& request) {
    S2C_FriendConfirm reply;
    reply.rtCode = ApiMessage::Success;
    if (session.askedByFriends.erase(request.targetId) == 0) {
        reply.rtCode = noSuchPlayer;  // nobody becomes a friend without having asked
    } else if (request.result) {
        reply.rtCode = service.Step([&] { service.accounts.Befriend(session.uid, request.targetId, true); });
    }
    Tell(session, reply);

    Session* other = service.FindSession(request.targetId);
    if (!other || reply.rtCode != ApiMessage::Success) return;
    S2C_FriendConfirmTarget answer;
    answer.rtCode = ApiMessage::Success;
    answer.result = request.result;
    answer.proposerId = session.uid;
    answer.proposerName = service.accounts.Find(session.uid).value().nickname;
    Tell(*other, answer);
}

void OnDeleteFriend(Service& service, Session& session, const C2S_DeleteFriend& request) {
    S2C_DeleteFriend reply;
    reply.rtCode = noSuchFriend;
    if (service.accounts.AreFriends(session.uid, request.friend_)) {
        reply.rtCode = service.Step([&] { service.accounts.Befriend(session.uid, request.friend_, false); });
        reply.dgMessage = service.accounts.Find(request.friend_).value().nickname;
    }
    Tell(session, reply);
}

const MessageHandler friendAdd(&OnFriendAdd), friendConfirm(&OnFriendConfirm), deleteFriend(&OnDeleteFriend);

}  // namespace

}  // namespace vobrk
