// Another name for an account, which costs a card.
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/words/NameRule.h"
#include "service/Goods.h"
#include "service/answers/Profile.h"
#include "service/kit/Answer.h"

namespace vobrk {

void Profile::CheckName(Accounts& accounts, const std::string& uid, const std::string& name) {
    const NameFault fault = FaultIn(name);
    if (fault != NameFault::None)
        throw Refused{fault == NameFault::Forbidden ? ApiMessage::ForbiddenName : ApiMessage::WrongName};
    if (accounts.IsNameTaken(name, uid)) throw Refused{ApiMessage::NameIsTaken};
}

namespace {

void OnChangeName(Service& service, Session& session, const C2S_ChangeName& request) {
    const int card = BaseSettingConfig::Instance->Get("RenameCardType")->Value1;
    S2C_ChangeName reply;
    reply.nickname = request.nickname;
    const bool isChanged = Answer(service, session, reply, [&] {
        Profile::CheckName(service.accounts, session.uid, request.nickname);
        Goods::Pay(service, session.uid, card, 1);
        Account account = service.accounts.Find(session.uid).value();
        account.nickname = request.nickname;
        service.accounts.Change(account);
    });
    if (isChanged) Goods::TellBalances(service, session, {card});
}

const MessageHandler changeName(&OnChangeName);

}  // namespace

}  // namespace vobrk
