#include "engine/base/Clock.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/TransferGifts.h"
#include "game/protocol/messages/TransferMessages.h"

namespace vobrk::Answers {

namespace {

std::string Today() {
    const std::tm date = Utils::GetCurrentTime(Clock::UnixMilliseconds() / 1000);
    return Text("{0:04}{1:02}{2:02}", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday);
}

template <class Reply>
void TakeLeft(S2C_TransferRewardView& welcome, const Reply& reply) {
    welcome.orangeCardNum = reply.orangeCardNum;
    welcome.purpleCardNum = reply.purpleCardNum;
    welcome.skinNum = reply.skinNum;
    UIUtils::NewOpenBox(0, reply.typeArray, reply.configArray, reply.numArray);
}

void LogChoice(const S2C_TransferRewardExchange& reply) {
    using namespace TransferGifts;
    std::vector<std::string> values{"0",
                                    std::to_string(reply.type),
                                    Join(reply.typeArray, ";"),
                                    Join(reply.configArray, ";"),
                                    Join(reply.numArray, ";"),
                                    Today()};
    auto add = [&](int left, const BaseProtocol::Ints& taken) {
        const size_t place = static_cast<size_t>(reply.index);
        values.push_back(std::to_string(left));
        values.push_back(std::to_string(place < taken.size() ? taken[place] : 0));
    };
    if (reply.type == LegendaryCard) add(reply.orangeCardNum, reply.rewardOrangeCardNums);
    if (reply.type == EpicCard) add(reply.purpleCardNum, reply.rewardPurpleCardNums);
    if (reply.type == Skin) values.push_back(std::to_string(reply.skinNum));
    LogManager::LogEventToServer(30018, values);
}

// The welcome gifts for players who have moved their account here.
void HearAccounts() {
    OnSuccess<S2C_TransferRewardView>([](auto& user, auto& reply) { user.transferData = reply; });
    OnSuccess<S2C_TransferRewardOpenBox>([](auto& user, auto& reply) {
        TakeLeft(user.transferData, reply);
        user.transferData.rewardNums = reply.rewardNums;
        LogManager::LogEventToServer(
            30017, {"0", "0", Join(reply.typeArray, ";"), Join(reply.configArray, ";"),
                    Join(reply.numArray, ";"), Today(), std::to_string(user.transferData.day)});
    });
    OnSuccess<S2C_TransferRewardExchange>([](auto& user, auto& reply) {
        TakeLeft(user.transferData, reply);
        user.transferData.rewardOrangeCardNums = reply.rewardOrangeCardNums;
        user.transferData.rewardPurpleCardNums = reply.rewardPurpleCardNums;
        user.transferData.rewardSkinNums = reply.rewardSkinNums;
        LogChoice(reply);
    });
}

const Hearer registered(&HearAccounts);

}  // namespace

}  // namespace vobrk::Answers
