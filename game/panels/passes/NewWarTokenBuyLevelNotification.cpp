#include "game/panels/passes/NewWarTokenBuyLevelNotification.h"

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/passes/WarToken.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

const PanelClass<NewWarTokenBuyLevelNotification> registered;

// Rewards of milestones come first. Among equals, the paid track comes before the free one.
std::vector<Reward> RewardsOfLevels(int first, int last) {
    std::vector<Reward> rewards;
    const std::vector<TrackLevel> levels = WarToken::Levels();
    for (bool isBig : {true, false}) {
        for (bool isPaid : {true, false}) {
            if (isPaid && WarToken::Pass().special != 1) continue;
            for (const TrackLevel& level : levels) {
                if (level.level < first || level.level > last || level.isBig != isBig) continue;
                auto& held = isPaid ? level.paid : level.free;
                rewards.insert(rewards.end(), held.begin(), held.end());
            }
        }
    }
    return SumOf(rewards);
}

}  // namespace

void NewWarTokenBuyLevelNotification::Awake() {
    BaseUIPanel::Awake();
    countSlider->wholeNumbers = true;
    countSlider->onValueChanged.Add(Listener<float>([this](float) { ShowLevels(); }));
    addBtn->SetClick([this] { countSlider->SetValue(countSlider->Value() + 1); });
    reduceBtn->SetClick([this] { countSlider->SetValue(countSlider->Value() - 1); });
    buyBtn->onPaid = [this](const S2C_PaymentSuccessful&) {
        const int count = static_cast<int>(countSlider->Value());
        LogManager::LogEventToServer(
            30013, {"0", std::to_string(count), std::to_string(WarToken::Pass().wartokenLevel + count)});
        Send(C2S_WartokenView());
        Hide();
    };
    OnReply<S2C_WartokenView>([this](const S2C_WartokenView& reply) {
        if (reply.rtCode == ApiMessage::Success) Begin();
    });
}

void NewWarTokenBuyLevelNotification::OnShow() {
    BaseUIPanel::OnShow();
    Begin();
}

void NewWarTokenBuyLevelNotification::Begin() {
    const auto levels = std::ssize(UserDataManager::Instance()->GetSeasonRow());
    countSlider->minValue = 1;
    countSlider->maxValue =
        static_cast<float>(std::max<std::ptrdiff_t>(levels - WarToken::Pass().wartokenLevel, 1));
    countSlider->SetValue(1);
    ShowLevels();
}

void NewWarTokenBuyLevelNotification::ShowLevels() {
    const int count = static_cast<int>(countSlider->Value()), reached = WarToken::Pass().wartokenLevel;
    const std::vector<Reward> rewards = RewardsOfLevels(reached + 1, reached + count);
    topTxt->text = Utils::FormatTerm("WarTokenLevelUpTips_01", reached + count, rewards.size());
    sliderTxt->text = Utils::FormatTerm("WarTokenLevelUpTips_02", count, reached + count);
    showItem.Show(rewards);
    const bool isLeft = reached < std::ssize(UserDataManager::Instance()->GetSeasonRow());
    buyBtn->Show(WarToken::Level, isLeft, count);
}

}  // namespace vobrk
