#include "game/account/answers/Answers.h"
#include "game/protocol/messages/BookMessages.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

void Hear() {
    OnSuccess<S2C_ActivityFlipCardInfo>([](auto& user, auto& reply) {
        user.activityFlipCardInfo = reply;
        Raise(Event::OnFlipCardActivityEntrance);
        Mark("HuntingActivity_ActivityFlipCard");
    });
}

const Hearer games(&Hear);

}  // namespace

}  // namespace vobrk::Answers
