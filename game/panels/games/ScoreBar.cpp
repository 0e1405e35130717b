#include "game/panels/games/ScoreBar.h"

#include <algorithm>

#include "game/config/SmallGames.h"
#include "game/core/TextUtils.h"
#include "game/panels/games/WeeklyLog.h"
#include "game/panels/kit/RewardRow.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {
constexpr int again = SmallGames::scoresOnce;  // the place of the reward that repeats
}

int ScoreBar::Within(const std::vector<int>& needed, int score, int most) {
    const int first = needed.at(again - 1), step = needed.at(again + 1) - needed.at(again);
    return score >= most && step > 0 ? first + (score - first) % step : score;
}

void ScoreBar::Show(const WeeklyRollConfigRow& wheel, int score, int most, const std::vector<int>& states) {
    const auto rewards = RewardsOf(wheel.ScoreRewardType, wheel.ScoreRewardConfig, wheel.ScoreRewardNum);
    if (wheel.Score.size() < again + 2 || rewards.size() <= again) return;
    const int value = Within(wheel.Score, score, most);
    scoreItem.Fill(std::vector{4, 3, 2, 1, 0}, [&](ScoreItem& item, int index, int) {
        const auto place = static_cast<size_t>(index);
        const int state = place < states.size() ? states[place] : 0;
        const Reward& reward = rewards[place];
        const int rarity = place < wheel.ScoreRewardBG.size() ? wheel.ScoreRewardBG[place] : 0;
        item.goodsItem->InitGoodsItem(
            {reward.type, reward.config, reward.num, index,
             Text("NewWeeklyActivityNotification/NewActivityUI_rewardItemBar_{0}", rarity)});
        RewardRow::ShowState(*item.goodsItem, RewardState{state});
        item.goodsItem->SetClick([this, index, state] { Press(index, state); });
        item.redDotImg->SetActive(state == 1);
        item.needScoreTxt->text =
            index == again ? Utils::GetTranslationSafely("循环10") : std::to_string(wheel.Score[place]);
        item.segment->minValue = index == 0 ? 0 : static_cast<float>(wheel.Score[place - 1]);
        item.segment->maxValue = static_cast<float>(wheel.Score[place]);
        item.segment->SetValue(static_cast<float>(value));
    });
}

void ScoreBar::Press(int index, int state) {
    if (state == 0) Toast("积分不足");
    if (state == 1 && !claim) Claim(index);
}

void ScoreBar::Claim(int index) {
    C2S_WeeklyRequestLotteryBoxData request;
    request.index = index;
    LogOfWeek(30027, index + 1,
              {std::to_string(UserDataManager::Instance()->weeklyActivityData.weeklyActivityID)});
    claim.Ask<S2C_OpenBox>(request);
}

}  // namespace vobrk
