#include "game/panels/passes/NewWarTokenNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/WarTokens.h"
#include "game/core/TextUtils.h"
#include "game/panels/passes/WarToken.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

const PanelClass<NewWarTokenNotification> registered;

void SayWhyNot(const TrackLevel& level, bool isPaid) {
    const RewardState state = isPaid ? level.paidState : level.freeState;
    const char* reason = state == RewardState::Taken               ? "WarTokenTips_01"
                         : isPaid && WarToken::Pass().special != 1 ? "WarTokenTips_03"
                                                                   : "WarTokenTips_04";
    Toast(reason);
}

void Report(const S2C_WartokenGain& reply) {
    const auto& places =
        reply.gainWartokenIndex.empty() ? reply.gainWartokenSpecialIndex : reply.gainWartokenIndex;
    LogManager::LogEventToServer(
        30012, {"0", "0", Join(reply.typeArray, ";"), Join(reply.configArray, ";"), Join(reply.numArray, ";"),
                Join(places, ";"), std::to_string(WarToken::Pass().wartokenLevel)});
}

}  // namespace

const S2C_WartokenView& WarToken::Pass() { return UserDataManager::Instance()->warTokenData; }

std::vector<TrackLevel> WarToken::Levels() {
    const S2C_WartokenView& pass = WarToken::Pass();
    auto stateOf = [&](const BaseProtocol::Ints& taken, size_t place, bool isOpen) {
        if (place < taken.size() && taken[place] == 1) return RewardState::Taken;
        return isOpen && static_cast<int>(place) < pass.wartokenLevel ? RewardState::Ready
                                                                      : RewardState::Short;
    };
    std::vector<TrackLevel> levels;
    for (const SeasonWarTokenConfigRow* row : UserDataManager::Instance()->GetSeasonRow()) {
        const size_t place = levels.size();
        levels.push_back({.level = row->Level,
                          .free = {{row->CommonType, row->CommonConfig, row->CommonNum}},
                          .paid = RewardsOf(row->SpecialType, row->SpecialConfig, row->SpecialNum),
                          .freeState = stateOf(pass.wartokenItem, place, true),
                          .paidState = stateOf(pass.wartokenSpecialItem, place, pass.special == 1),
                          .isBig = row->CommonRewardIndex == 1});
    }
    return levels;
}

void NewWarTokenNotification::Awake() {
    BaseUIPanel::Awake();
    buyLevelBtn->SetClick([] {
        const bool isLeft =
            WarToken::Pass().wartokenLevel < std::ssize(UserDataManager::Instance()->GetSeasonRow());
        isLeft ? UIPanelManager::ShowPanel("NewWarTokenBuyLevelNotification") : Toast("当前等级已满");
    });
    levelUpTokenBtn->SetClick([] { UIPanelManager::ShowPanel("NewWarTokenAdvancedNotification"); });
    track->onClaim = [this](int level, bool isPaid) { Claim(level, isPaid, false); };
    track->onClaimAll = [this] { Claim(1, false, true); };
    track->onRefused = &SayWhyNot;
    OnReply<S2C_WartokenView>([this](const S2C_WartokenView& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        ShowPass();
        ShowTimeLeft(reply);
    });
    OnReply<S2C_WartokenGain>([this](const S2C_WartokenGain& reply) {
        if (reply.rtCode != ApiMessage::Success)
            return Send(C2S_WartokenView());  // claimed on another device
        ShowPass();
        Report(reply);
    });
}

void NewWarTokenNotification::OnShow() {
    BaseUIPanel::OnShow();
    ShowPass();
    Send(C2S_WartokenView());
}

void NewWarTokenNotification::ShowPass() {
    const S2C_WartokenView& pass = WarToken::Pass();
    const auto* backgrounds = BaseSettingConfig::Instance->TryGet("SeasonBgPath");
    if (pass.seasonIndex > 0) {
        seasonNameTxt->text =
            UIUtils::FastGetBaseTxLocalizeConfigLocalize("SeasonName", pass.seasonIndex - 1);
        if (backgrounds && pass.seasonIndex <= std::ssize(backgrounds->Value2))
            seasonTopBg->SetSprite(backgrounds->Value2[static_cast<size_t>(pass.seasonIndex - 1)]);
    }
    const std::vector<TrackLevel> levels = WarToken::Levels();
    const int expOfLevel = BaseSettingConfig::Instance->Get("PerWarTokenExp")->Value1;
    const bool isFull = pass.wartokenLevel >= std::ssize(levels);
    track->Show({.level = pass.wartokenLevel,
                 .exp = isFull ? expOfLevel : pass.wartokenExp,
                 .expOfLevel = expOfLevel,
                 .isBought = pass.special == 1},
                levels);
    if (isFull) track->expText->text = Utils::GetTranslationSafely("已满级");
    lockIconImg->SetActive(pass.special != 1);
    ShowMilestone(levels);
}

void NewWarTokenNotification::ShowMilestone(const std::vector<TrackLevel>& levels) {
    constexpr int distance = 5;
    const int reached = WarToken::Pass().wartokenLevel;
    const int next = reached < std::ssize(levels) ? reached / distance * distance + distance : reached;
    const auto level = std::ranges::find(levels, next, &TrackLevel::level);
    if (level == levels.end()) return;
    bigRewardLevelTxt->text = Utils::FormatTerm("WarTokenLevel_01", next);
    normalItem.Show(level->free);
    specialItem.Show(level->paid);
}

void NewWarTokenNotification::ShowTimeLeft(const S2C_WartokenView& pass) {
    const bool isForSale = pass.surplusBuyTime > 0;
    buyLevelBtn->SetActive(isForSale);
    levelUpTokenBtn->SetActive(isForSale);
    if (isForSale) return lastTimeTxt->SetLeft(pass.surplusBuyTime, [] { Send(C2S_WartokenView()); });
    lastTimeTxt->Stop();
    if (pass.surplusGainTime > 0) lastTimeTxt->text = Utils::GetTranslationSafely("WarTokenTime_02");
}

void NewWarTokenNotification::Claim(int level, bool isPaid, bool isAll) {
    C2S_WartokenGain request;
    request.seasonIndex = WarToken::Pass().seasonIndex;
    request.boxIndex = level - 1;
    request.isSpecial = isPaid;
    request.gainAll = isAll;
    claim.Ask<S2C_WartokenGain>(request);
}

}  // namespace vobrk
