#include "game/account/answers/Answers.h"
#include "game/protocol/messages/BookMessages.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

void Hear() {
    OnSuccess<S2C_NewPlayerRevel>([](auto& user, auto& reply) {
        user.newPlayerRevelData = reply;
        Mark("LobbyUI_NewPlayerRevel");
        Raise(Event::OnNewPlayerRevel);
    });
}

const Hearer draws(&Hear);

}  // namespace

}  // namespace vobrk::Answers
