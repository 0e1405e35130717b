#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/protocol/messages/TowerMessages.h"

namespace vobrk::Answers {

namespace {

void TakeBox(const S2C_OpenBox& box, const std::vector<int>& sources) {
    UIUtils::NewOpenBox(box);
    LogManager::LogEventToServer(20006, {"0", "4", std::to_string(box.boxID), Join(box.typeArray, ";"),
                                         Join(box.configArray, ";"), Join(box.numArray, ";")});
    LogManager::LogByMaterialType(box.typeArray, box.numArray, sources);
}

const Hearer registered([] {
    OnSuccess<S2C_TowerOpenTreasure>([](auto&, auto& reply) { TakeBox(reply.itemData, {4, 4, -1, -1}); });
    OnSuccess<S2C_DeepDarOpenTreasure>([](auto&, auto& reply) { TakeBox(reply.itemData, {19, 18, -1, -1}); });
});

}  // namespace

}  // namespace vobrk::Answers
