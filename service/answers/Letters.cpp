// The mail box, and the letters that every account gets in its first weeks.
#include "service/kit/Letters.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SettlementMessages.h"

#include "service/kit/AccountSettings.h"
#include "service/kit/Answer.h"
#include "service/kit/Calendar.h"
#include "service/kit/Leftovers.h"
#include "service/kit/Periods.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

void SendDue(Service& service, const std::string& uid, bool isAfterRun) {
    for (const AccountSettings::Letter& letter : AccountSettings::Get().letters) {
        const std::string name = "letter of day " + std::to_string(letter.day);
        if (letter.isAfterRun != isAfterRun || Calendar::DayOf(service, uid) < letter.day ||
            Periods::Number(service, uid, name, Periods::Ever) > 0)
            continue;
        Periods::SetNumber(service, uid, name, Periods::Ever, 1);
        Letters::Send(service, uid, letter.title, letter.text, letter.goods);
    }
}

void OnOpenMailTreasure(Service& service, Session& session, const C2S_OpenMailTreasure& request) {
    S2C_OpenBox goods;
    S2C_OpenMailTreasure reply;
    reply.mailId = request.mailId;
    if (!Answer(service, session, reply,
                [&] { goods = Letters::Open(service, session.uid, request.mailId); }))
        return;
    Tell(session, goods);
    Goods::TellBalances(service, session, goods);
}

void OnReadMail(Service& service, Session& session, const C2S_ReadMail& request) {
    service.Step([&] { Letters::Read(service, session.uid, request.mailId); });
}

void OnDeleteMail(Service& service, Session& session, const C2S_DeleteMail& request) {
    service.Step([&] { Letters::Remove(service, session.uid, request.mailId); });
}

const MessageHandler openMailTreasure(&OnOpenMailTreasure), readMail(&OnReadMail), deleteMail(&OnDeleteMail);

const RunHearer firstLetter([](Service& service, const std::string& uid, const C2S_Count&) {
    SendDue(service, uid, true);
});
const LoginPart letters([](Service& service, const std::string& uid, S2C_Login&) {
    service.Step([&] {
        Leftovers::Send(service, uid);
        SendDue(service, uid, false);
    });
});

}  // namespace

}  // namespace vobrk
