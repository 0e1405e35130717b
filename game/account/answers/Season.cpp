#include "game/account/answers/Answers.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"

namespace vobrk::Answers {

namespace {

void Hear() {
    OnSuccess<S2C_SeasonAdventureTask>([](auto& user, auto& reply) {
        user.seasonAdventureData.taskData = reply;
        Mark("SeasonAdventure");
    });
    OnSuccess<S2C_SeasonTeamMessage>([](auto& user, auto& reply) {
        user.seasonAdventureData.hasMessage = !reply.playerNameArray.empty();
        Mark("SeasonAdventure_Team_Message");
    });
}

const Hearer season(&Hear);

}  // namespace

}  // namespace vobrk::Answers
