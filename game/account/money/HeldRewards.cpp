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

void Take(const S2C_OpenBoxCustom& won) {
    UIUtils::TakeGoods(won.typeArray, won.configArray, won.numArray);
    held->waiting.push_back(won);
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
        UIUtils::ShowGoods(won.typeArray, won.configArray, won.numArray);
}

void HeldRewards::End() {
    held->isGameShown = false;
    Release();
}

}  // namespace vobrk
