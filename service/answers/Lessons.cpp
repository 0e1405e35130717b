// What new players have learned already. Nothing is given for it: it may be said by anybody, at any time.
#include "game/protocol/messages/AccountEntryMessages.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

void OnFinishGuide(Service& service, Session& session, const C2S_FinishGuide&) {
    service.profiles.Change(session.uid, [](S2C_Login& profile) { profile.isFinishGuide = true; });
}
void OnPrologueSuccess(Service& service, Session& session, const C2S_PrologueSuccess&) {
    service.profiles.Change(session.uid, [](S2C_Login& profile) { profile.isProloguesuccess = true; });
}

const MessageHandler finishGuide(&OnFinishGuide), prologueSuccess(&OnPrologueSuccess);

}  // namespace

}  // namespace vobrk
