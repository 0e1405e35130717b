#include "game/account/answers/Answers.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "game/protocol/messages/TaskMessages.h"

namespace vobrk::Answers {

namespace {

void HearPasses() {
    OnSuccess<S2C_FundGift>([](auto& user, auto& reply) {
        user.fundGiftInfo[reply.fundId] = reply.fundInfo;
        const auto* echoDream = BaseSettingConfig::Instance->TryGet("EchoDreamFundID");
        if (echoDream && user.fundGiftInfo.contains(echoDream->Value1))
            Mark("HuntingActivity_EchoDreamFundGift");
    });
    OnSuccess<S2C_WartokenView>([](auto& user, auto& reply) {
        user.warTokenData = reply;
        Mark("LobbyUI_WarToken");
    });
    OnSuccess<S2C_WartokenGain>([](auto& user, auto& reply) {
        user.warTokenData.wartokenItem = reply.wartokenItem;
        user.warTokenData.wartokenSpecialItem = reply.wartokenSpecialItem;
        UIUtils::NewOpenBox(0, reply.typeArray, reply.configArray, reply.numArray);
        Mark("LobbyUI_WarToken");
    });
    // A bounty raises the season's pass.
    OnSuccess<S2C_ReceiveDailyTask>([](auto&, auto&) { Send(C2S_WartokenView()); });
    OnSuccess<S2C_MagicBoxManualView>([](auto& user, auto& reply) {
        user.magicBoxManualData = reply;
        Mark("HuntingActivity_MagicBoxManual");
    });
    OnSuccess<S2C_MagicBoxManualSelectCardType>(
        [](auto& user, auto& reply) { user.magicBoxManualData.cardType = reply.cardType; });
    OnSuccess<S2C_MagicBoxManualGain>([](auto& user, auto& reply) {
        user.magicBoxManualData.manualItem = reply.manualItem;
        user.magicBoxManualData.manualSpecialItem = reply.manualSpecialItem;
        UIUtils::NewOpenBox(reply.itemData);
        Mark("HuntingActivity_MagicBoxManual");
    });
}

const Hearer registered(&HearPasses);

}  // namespace

}  // namespace vobrk::Answers
