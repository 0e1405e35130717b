#include "game/account/answers/Answers.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/RechargeMessages.h"

namespace vobrk::Answers {

namespace {

void Hear() {
    OnSuccess<S2C_FundGift>([](auto& user, auto& reply) {
        user.fundGiftInfo[reply.fundId] = reply.fundInfo;
        const auto* echoDream = BaseSettingConfig::Instance->TryGet("EchoDreamFundID");
        if (echoDream && user.fundGiftInfo.contains(echoDream->Value1))
            Mark("HuntingActivity_EchoDreamFundGift");
    });
}

const Hearer passes(&Hear);

}  // namespace

}  // namespace vobrk::Answers
