#include "game/panels/season/SeasonBattlePassPanel.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/SeasonPasses.h"
#include "game/account/connection/LogManager.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SeasonBattlePassPanel> registered;

using Utils::FormatTerm;

void Report(int pass, const S2C_SeasonBattlePass& state, const S2C_OpenBox& won) {
    const bool isBought = state.battlePassBuyType == 1;
    LogManager::LogEventToServer(
        isBought ? 30051 : 30043,
        {"0", std::to_string(pass), std::to_string(state.battlePassLevel), isBought ? "2" : "1",
         Join(won.typeArray, ";"), Join(won.configArray, ";"), Join(won.numArray, ";")});
}

std::string BigTextOf(const SeasonBattlePassRewardConfigRow& row) {
    for (size_t i = 0; i < std::min(row.BigReward.size(), row.BigRewardIntro.size()); i++) {
        if (row.BigReward[i] == 1 && !row.BigRewardIntro[i].empty())
            return row.Translate(row.BigRewardIntro[i]);
    }
    return "";
}

}  // namespace

void SeasonBattlePassPanel::Awake() {
    BaseSubPanel::Awake();
    buyLevelBtn->SetClick(
        [this] { UIPanelManager::ShowPanel("SeasonBattlePassBuyLevelNotification", shown); });
    upgradeBattlePassBtn->SetClick(
        [this] { UIPanelManager::ShowPanel("SeasonBattlePassAdvanceNotification", shown); });
    track->onClaimAll = [this] {
        C2S_SeasonBattlePassGain request;
        request.curBattlePassId = shown;
        claim.Ask<S2C_SeasonBattlePassGain>(request);
    };
    track->onClaim = [this](int, bool) { track->onClaimAll(); };  // the service gives all of them
    track->onRefused = [this](const TrackLevel& level, bool isPaid) {
        const bool isTaken = (isPaid ? level.paidState : level.freeState) == RewardState::Taken;
        Toast(isPaid && Pass().battlePassBuyType == 0 ? "未解锁进阶战令"
              : isTaken                               ? "该奖励已被领取"
                                                      : "未到领取等级");
    };
    overflowBtn->SetClick([this] {
        if (Pass().getNormalOverflowCount + Pass().getSpecialOverflowCount < 1)
            return Toast("暂无奖励可领取，快去完成任务吧");
        C2S_SeasonBattlePassGainOverflow request;
        request.curBattlePassId = shown;
        claim.Ask<S2C_SeasonBattlePassGain>(request);
    });
    OnReply<S2C_SeasonBattlePass>([this](const S2C_SeasonBattlePass&) { ShowPass(); });
    OnReply<S2C_SeasonBattlePassGain>([this](const S2C_SeasonBattlePassGain& reply) {
        if (reply.rtCode == ApiMessage::Success) Report(shown, Pass(), reply.itemData);
        SeasonPasses::Ask(shown);  // also after a refusal: another device may have claimed it
    });
    OnReply<S2C_Login>([this](const S2C_Login&) { ShowPass(); });
}

void SeasonBattlePassPanel::OnShow() {
    BaseSubPanel::OnShow();
    relic->Show();
    Choose(SeasonSystemUtils::CurBattlePass());
}

void SeasonBattlePassPanel::Choose(int battleId) {
    shown = battleId;
    reached = 0;
    ShowPass();
    SeasonPasses::Ask(shown);
}

void SeasonBattlePassPanel::ShowPass() {
    ShowStages();
    const std::vector<TrackLevel> levels = Levels();
    const int needed = SeasonSystemUtils::ExpOfLevel();
    const bool isFull = Pass().battlePassLevel >= std::ssize(levels) && Pass().battlePassExp >= needed;
    track->Show({.level = Pass().battlePassLevel,
                 .exp = std::min(Pass().battlePassExp, needed),
                 .expOfLevel = needed,
                 .isBought = Pass().battlePassBuyType != 0},
                levels);
    if (isFull) track->expText->text = "Max";
    ShowOverflow();
    const int level = std::clamp(Pass().battlePassLevel, 1, std::max(1, static_cast<int>(levels.size())));
    if (std::exchange(reached, level) != level) track->levels->GoTo(level - 1);
}

void SeasonBattlePassPanel::ShowStages() {
    const SeasonConfigRow* season = SeasonSystemUtils::Row();
    const int current = SeasonSystemUtils::GetCurBattlePassStage();
    const int most = SeasonSystemUtils::GetBattlePassMaxLevelById(shown);
    buyLevelBtn->SetActive(SeasonSystemUtils::GetChooseBattlePassStageById(shown) < current &&
                           Pass().battlePassLevel < most);
    upgradeBattlePassBtn->SetActive(season && Pass().battlePassBuyType == 0);
    battlePassItem.Fill(
        season ? season->BattlePassID : std::vector<int>(), [&](Stage& item, int id, int stage) {
            const auto& row = *SeasonBattlePassConfig::Instance->Get(id);
            const State state = stage < current ? Over : stage == current ? Current : Locked;
            const bool isShown = id == shown;
            item.icon->SetSprite(row.IconPath);
            item.name->text = row.Translate(row.Name_TxLocalize);
            item.selectImg->SetActive(isShown);
            item.lockImg->SetActive(state == Locked);
            item.tips->Stop();
            if (state == Current) item.tips->SetEnd(Pass().curStageRemainTime);
            if (state == Over) item.tips->text = Utils::GetTranslationSafely("已结束，可购买等级");
            item.SetClick(
                [this, id, state] { state == Locked ? Toast("战令暂未开放，还请耐心等待") : Choose(id); });
        });
}

std::vector<TrackLevel> SeasonBattlePassPanel::Levels() const {
    const S2C_SeasonBattlePass& pass = Pass();
    auto stateOf = [&](const BaseProtocol::Ints& taken, int level, bool isOpen) {
        const auto place = static_cast<size_t>(level - 1);
        if (place < taken.size() && taken[place] == 1) return RewardState::Taken;
        return isOpen && level <= pass.battlePassLevel ? RewardState::Ready : RewardState::Short;
    };
    std::vector<TrackLevel> levels;
    for (const auto* row : SeasonSystemUtils::GetBattlePassRewardRowsById(shown)) {
        levels.push_back(
            {.level = row->level,
             .free = RewardsOf(row->BaseType, row->BaseConfig, row->BaseNum),
             .paid = RewardsOf(row->PayType, row->PayConfig, row->PayNum),
             .freeState = stateOf(pass.battlePassItem, row->level, true),
             .paidState = stateOf(pass.battlePassSpecialItem, row->level, pass.battlePassBuyType != 0),
             .isBig = std::ranges::count(row->BigReward, 1) > 0,
             .bigText = BigTextOf(*row)});
    }
    return levels;
}

void SeasonBattlePassPanel::ShowOverflow() {
    const auto* row = SeasonBattlePassConfig::Instance->TryGet(shown);
    if (!row) return overflowItem.Show({});
    const int counts[] = {Pass().getNormalOverflowCount, Pass().getSpecialOverflowCount};
    const std::vector<Reward> one =
        RewardsOf(row->OverFlowRewardType, row->OverFlowRewardConfig, row->OverFlowRewardNum);
    overflowText->text =
        FormatTerm("满级后每多少经验可得", SeasonSystemUtils::ExpOfLevel() * row->OverFlowLevel.at(1));
    std::vector<Reward> waiting = one;
    for (size_t i = 0; i < std::min(waiting.size(), std::size(counts)); i++)
        waiting[i].num *= std::max(1, counts[i]);
    overflowItem.Show(waiting);
    for (int i = 0; i < std::min(overflowItem.Count(), 2); i++)
        RewardRow::ShowState(overflowItem[i], counts[i] > 0 ? RewardState::Ready : RewardState::Short);
}

}  // namespace vobrk
