#include "game/account/answers/Answers.h"
#include "game/config/Astrolabe.h"
#include "game/protocol/messages/LoadoutMessages.h"

namespace vobrk::Answers {

namespace {

void HearFactors() {
    OnSuccess<S2C_SplitFactor>([](auto&, auto& reply) {
        Utils::CostMoneyNum(reply.factorID, reply.factorNum);
        Utils::CostMoneyNum(Astrolabe::fragments, -reply.FactorFragmentNum);
    });
    OnSuccess<S2C_AstrolabeData>([](auto& user, auto& reply) {
        user.astrolabeLevel = reply.astrolabeLevel;
        Utils::ChangeMaterialNum(Astrolabe::fragments, reply.FactorFragmentNum);
        Mark("LobbyUI_PlayerLevel");
        Raise(EventName::RedImageEvent::NewHunter);
    });
    OnSuccess<S2C_Smashegg>([](auto& user, auto& reply) {
        user.nextFreeTime = reply.Timeleft;
        user.FreeSmashEgg = reply.Timeleft < 1;
        Mark("LobbyUI_FactorBag");
    });
}

const Hearer registered(&HearFactors);

}  // namespace

}  // namespace vobrk::Answers
