#include "game/account/answers/Answers.h"
#include "game/account/money/Rewards.h"
#include "game/protocol/messages/SideBattleMessages.h"

namespace vobrk::Answers {

namespace {

const Hearer registered([] {
    OnSuccess<S2C_IDBOpenBox>([](auto&, auto& reply) { UIUtils::NewOpenBox(reply.itemData); });
});

}  // namespace

}  // namespace vobrk::Answers
