#include "game/account/money/HeldRewards.h"

#include "engine/base/Kept.h"
#include "game/account/answers/Answers.h"
#include "game/account/money/Rewards.h"

namespace vobrk {

namespace {

struct Held {
    bool isGameShown = false;
    std::vector<S2C_OpenBoxCustom> waiting;
};
Kept<Held> held{Lifetime::Login};

void Take(S2C_OpenBoxCustom won) {
    for (size_t i = 0; i < std::min(won.typeArray.size(), won.numArray.size()); i++) {
        if (won.numArray[i] >= 0) continue;
        const std::string config = i < won.configArray.size() ? std::string(won.configArray[i]) : "";
        Utils::AddOutsideType(won.typeArray[i], config, std::exchange(won.numArray[i], 0));
    }
    held->waiting.push_back(std::move(won));
    if (!held->isGameShown) HeldRewards::Release();
}

void Hear() {
    Answers::OnSuccess<S2C_OpenBoxCustom>([](auto&, auto& reply) { Take(reply); });
}

const Answers::Hearer registered(&Hear);

}  // namespace

void HeldRewards::Begin() { held->isGameShown = true; }

void HeldRewards::Release() {
    for (const S2C_OpenBoxCustom& won : std::exchange(held->waiting, {}))
        UIUtils::NewOpenBox(0, won.typeArray, won.configArray, won.numArray);
}

void HeldRewards::End() {
    held->isGameShown = false;
    Release();
}

}  // namespace vobrk
