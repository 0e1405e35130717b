// Codes that players find in the game and elsewhere. Each account can use each of them once.
#include <algorithm>

#include "game/protocol/messages/ShopMessages.h"
#include "service/kit/AccountSettings.h"
#include "service/kit/Answer.h"
#include "service/kit/Claims.h"
#include "service/kit/Letters.h"

namespace vobrk {

namespace {

void OnExchange(Service& service, Session& session, const C2S_Exchange& request) {
    S2C_MailData letter;
    S2C_Exchange reply;
    reply.ExchangeCode = request.ExchangeCode;  // even with a refusal: the game needs to know whose it is
    const bool isTaken = Answer(service, session, reply, [&] {
        const auto& codes = AccountSettings::Get().codes;
        const auto code =
            std::ranges::find(codes, std::string(request.ExchangeCode), &AccountSettings::Code::code);
        if (code == codes.end()) throw Refused{ApiMessage::NoSuchCode};
        const std::string name = "code " + code->code;
        if (Claims::States(service, session.uid, name, 1, 1)[0] == Claims::Taken)
            throw Refused{ApiMessage::CodeIsUsed};
        Claims::Take(service, session.uid, name, 0, 1);
        letter = Letters::Send(service, session.uid, code->title, code->text, code->goods);
        reply.IsExchange = true;
    });
    if (isTaken) Tell(session, letter);
}

const MessageHandler exchange(&OnExchange);

}  // namespace

}  // namespace vobrk
