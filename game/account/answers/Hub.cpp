#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/SignMessages.h"

namespace vobrk::Answers {

namespace {

// What an answer grants; `event` and `sources` say to the operator where it came from.
void Take(const S2C_OpenBox& box, int event, const std::vector<int>& sources) {
    auto join = [](const auto& list) {
        std::string joined;
        for (auto& one : list) joined += (joined.empty() ? "" : ";") + Text("{0}", one);
        return joined;
    };
    UIUtils::NewOpenBox(box);
    LogManager::LogByMaterialType(box.typeArray, box.numArray, sources);
    LogManager::LogEventToServer(event, {"0", std::to_string(box.boxID), join(box.typeArray),
                                         join(box.configArray), join(box.numArray)});
}

void Hear() {
    OnSuccess<S2C_DailySign>([](auto& user, auto& reply) {
        user.isFinishDailySign = true;
        user.finishDailySign++;
        Mark("HuntingActivity_SevenLoginDay");
        Take(reply.itemData, 30011, {1, 1, -1, -1});
    });
    OnSuccess<S2C_AnniversarySign>([](auto& user, auto&) {
        user.anniversaryInfoData.isFinishAnniversarySign = true;
        user.anniversaryInfoData.finishAnniversarySignDay++;
        Mark("HuntingActivity_AnniversarySign");
    });
    OnSuccess<S2C_TwentyEightDaysSign>([](auto& user, auto& reply) {
        auto& signs = user.twentyEightDaysSignInfo;
        signs.day = reply.day;
        signs.signDay = reply.signDay;
        signs.refreshState = reply.refreshState;
        signs.isSigned = reply.isSigned;
    });
    OnSuccess<S2C_AbyssBoxInfoData>([](auto& user, auto& reply) {
        user.abyssalBoxInfoData = reply;
        Mark("HuntingActivity_PerDayEnergyBox", "HuntingActivity_PerWeekEnergyBox");
    });
    OnSuccess<S2C_GetAbyssBox>([](auto& user, auto& reply) {
        user.abyssalBoxInfoData = reply.abyssBoxInfoData;
        UIUtils::NewOpenBox(reply.boxData);
        Mark("HuntingActivity_PerDayEnergyBox", "HuntingActivity_PerWeekEnergyBox");
    });
}

const Hearer hub(&Hear);

}  // namespace

}  // namespace vobrk::Answers
