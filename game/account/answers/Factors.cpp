#include "game/account/answers/Answers.h"
#include "game/protocol/messages/LoadoutMessages.h"

namespace vobrk::Answers {

namespace {

constexpr int factorFragments = 100;

void HearFactors() {
    OnSuccess<S2C_SplitFactor>([](auto&, auto& reply) {
        Utils::CostMoneyNum(reply.factorID, reply.factorNum);
        Utils::CostMoneyNum(factorFragments, -reply.FactorFragmentNum);
    });
    OnSuccess<S2C_AstrolabeData>([](auto& user, auto& reply) {
        user.astrolabeLevel = reply.astrolabeLevel;
        Utils::ChangeMaterialNum(factorFragments, reply.FactorFragmentNum);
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
