// The lessons that new players have learned. Clients can claim that at any time, since it brings only one
// star, once.
#include "game/config/MoneyType.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "service/Goods.h"
#include "service/MessageHandler.h"
#include "service/kit/Periods.h"

namespace vobrk {

namespace {

void GiveFirstStar(Service& service, const Session& session) {
    constexpr const char* given = "lessons first star";
    constexpr int star = static_cast<int>(MoneyType::Star);
    service.Step([&] {
        if (Periods::Number(service, session.uid, given, Periods::Ever) > 0) return;
        Periods::SetNumber(service, session.uid, given, Periods::Ever, 1);
        Goods::Give(service, session.uid, star, "", 1);
    });
    Goods::TellBalances(service, session, {star});
}

void OnFinishGuide(Service& service, Session& session, const C2S_FinishGuide&) {
    service.profiles.Change(session.uid, [](S2C_Login& profile) { profile.isFinishGuide = true; });
}
void OnPrologueSuccess(Service& service, Session& session, const C2S_PrologueSuccess& message) {
    service.profiles.Change(session.uid, [](S2C_Login& profile) { profile.isProloguesuccess = true; });
    if (message.num > 0) GiveFirstStar(service, session);
}

const MessageHandler finishGuide(&OnFinishGuide), prologueSuccess(&OnPrologueSuccess);

}  // namespace

}  // namespace vobrk
