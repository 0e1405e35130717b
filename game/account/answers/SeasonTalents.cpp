#include "game/account/answers/Answers.h"
#include "game/protocol/messages/SeasonTalentMessages.h"

namespace vobrk::Answers {

namespace {

void Hear() {
    OnAny<S2C_SeasonTalentPage>([](auto& user, auto& reply) {
        constexpr int wasReset = 4086;
        if (reply.rtCode == ApiMessage::Success || reply.rtCode == wasReset)
            user.seasonAdventureData.talentData = reply;
    });
}

const Hearer seasonTalents(&Hear);

}  // namespace

}  // namespace vobrk::Answers
