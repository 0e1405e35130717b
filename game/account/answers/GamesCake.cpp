#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/protocol/messages/AnniversaryMessages.h"

namespace vobrk::Answers {

namespace {

void TakePrizes(UserDataManager& user, const S2C_GetAnniversaryLotteryReward& reply) {
    const S2C_OpenBox& won = reply.itemData;
    for (size_t i = 0; i < won.typeArray.size(); i++)
        Utils::AddOutsideType(won.typeArray[i], won.configArray.at(i), won.numArray.at(i));
    user.anniversaryInfoData.anniversaryCakeInfoData.curNum = reply.curNum;
    const std::string price = std::to_string(reply.useNum);
    LogManager::LogEventToServer(50007, {"0", won.typeArray.size() > 1 ? "1" : "0", Join(won.typeArray, ";"),
                                         Join(won.configArray, ";"), Join(won.numArray, ";"), price, price});
    LogManager::LogByMaterialType(won.typeArray, won.numArray, {20, 19, -1, -1});
}

void HearGamesCake() {
    OnSuccess<S2C_GetAnniversaryLotteryReward>([](auto& user, auto& reply) { TakePrizes(user, reply); });
    OnSuccess<S2C_AnniversaryCakeInfoData>([](auto& user, auto& reply) {
        user.anniversaryInfoData.anniversaryCakeInfoData = reply;
        UIUtils::NewOpenBox(reply.itemData);
        LogManager::LogByMaterialType(reply.itemData.typeArray, reply.itemData.numArray, {-1, -1, -1, 6});
    });
}

const Hearer registered(&HearGamesCake);

}  // namespace

}  // namespace vobrk::Answers
