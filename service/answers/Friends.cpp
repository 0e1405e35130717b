#include "service/answers/Friends.h"

#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/FriendMessages.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

void Ask(Service& service, const Session& asked, const std::string& asker) {
    S2C_FriendAddTarget question;
    question.rtCode = ApiMessage::Success;
    question.proposerId = asker;
    question.proposerName = service.accounts.Find(asker).value().nickname;
    Tell(asked, question);
}

void TellAnswer(Service& service, const Session& asker, const std::string& asked, bool isWelcome) {
    S2C_FriendConfirmTarget answer;
    answer.rtCode = ApiMessage::Success;
    answer.result = isWelcome;
    answer.proposerId = asked;
    answer.proposerName = service.accounts.Find(asked).value().nickname;
    Tell(asker, answer);
}

void OnFriendAdd(Service& service, Session& session, const C2S_FriendAdd& request) {
    using Wish = Tidings::Wish;
    std::optional<Account> target = service.accounts.FindByName(request.targetName);
    Session* other = target ? service.FindSession(target->uid) : nullptr;
    Wish wish{};
    S2C_FriendAdd reply;
    reply.rtCode = service.Step([&] {
        if (!target) throw Refused{ApiMessage::NoSuchPlayer};
        if (target->uid == session.uid) throw Refused{ApiMessage::IsOneself};
        if (service.accounts.AreFriends(session.uid, target->uid)) throw Refused{ApiMessage::AreFriends};
        if (!other) throw Refused{ApiMessage::IsOffline};
        wish = service.tidings.AskToBefriend(session.uid, session.connection.Address(), target->uid,
                                             service.Now());
        if (wish == Wish::TooMany) throw Refused{ApiMessage::IsOffline};  // can't be reached now
    });
    Tell(session, reply);
    if (reply.rtCode != ApiMessage::Success) return;
    if (wish == Wish::Refused) TellAnswer(service, session, target->uid, false);
    if (wish == Wish::New && Service::IsInTown(*other)) Ask(service, *other, session.uid);
}

void OnFriendConfirm(Service& service, Session& session, const C2S_FriendConfirm& request) {
    S2C_FriendConfirm reply;
    reply.rtCode = service.Step([&] {
        // Nobody becomes a friend without having asked.
        if (!service.tidings.AnswerAsker(request.targetId, session.uid, request.result, service.Now()))
            throw Refused{ApiMessage::NoSuchPlayer};
        if (!request.result) return;
        service.accounts.Befriend(session.uid, request.targetId, true);
        service.tidings.AnswerAsker(session.uid, request.targetId, true, service.Now());  // if it had asked
    });
    Tell(session, reply);
    Session* other = service.FindSession(request.targetId);
    if (other && reply.rtCode == ApiMessage::Success)
        TellAnswer(service, *other, session.uid, request.result);
}

void OnDeleteFriend(Service& service, Session& session, const C2S_DeleteFriend& request) {
    S2C_DeleteFriend reply;
    reply.rtCode = ApiMessage::NoSuchFriend;
    if (service.accounts.AreFriends(session.uid, request.friend_)) {
        reply.rtCode = service.Step([&] { service.accounts.Befriend(session.uid, request.friend_, false); });
        reply.dgMessage = service.accounts.Find(request.friend_).value().nickname;
    }
    Tell(session, reply);
}

const MessageHandler friendAdd(&OnFriendAdd), friendConfirm(&OnFriendConfirm), deleteFriend(&OnDeleteFriend);

}  // namespace

void AskAboutFriends(Service& service, const Session& session) {
    for (const std::string& asker : service.tidings.Askers(session.uid, service.Now()))
        Ask(service, session, asker);
}

}  // namespace vobrk
