#include "game/panels/kit/RewardTrack.h"

#include <algorithm>

namespace vobrk {

namespace {

bool CanClaim(const TrackLevel& level) {
    return level.freeState == RewardState::Ready || level.paidState == RewardState::Ready;
}

}  // namespace

void RewardTrack::Show(const Progress& progress, std::vector<TrackLevel> newLevels) {
    track = std::move(newLevels);
    isBought = progress.isBought;
    const int most = std::max(1, progress.expOfLevel);
    expBar->GlideTo(static_cast<float>(progress.exp) / static_cast<float>(most));
    levelText->text = std::to_string(progress.level);
    expText->text = Text("{0}/{1}", progress.exp, most);
    const auto ready = std::ranges::find_if(track, CanClaim);
    allGetBtn->SetActive(ready != track.end());
    allGetBtn->SetClick([this] {
        if (onClaimAll) onClaimAll();
    });
    levels.Fill(
        static_cast<int>(track.size()),
        [this](Column& column, int index) { ShowColumn(column, track.at(static_cast<size_t>(index))); },
        false);
    if (track.empty() || std::exchange(hasGone, true)) return;
    const auto reached = std::ranges::find(track, progress.level, &TrackLevel::level);
    const auto first = ready != track.end() ? ready : reached != track.end() ? reached : track.begin();
    levels->GoTo(static_cast<int>(first - track.begin()));
}

void RewardTrack::ShowColumn(Column& column, const TrackLevel& level) {
    column.levelText->text = std::to_string(level.level);
    column.bigImg->SetActive(level.isBig);
    column.bigImg->text = level.bigText;
    column.lockObj->SetActive(!isBought || level.isLocked);
    ShowRewards(column.freeItem, level, false);
    ShowRewards(column.paidItem, level, true);
}

void RewardTrack::ShowRewards(RewardRow& row, const TrackLevel& level, bool isPaid) {
    const RewardState state = isPaid ? level.paidState : level.freeState;
    row.Show(isPaid ? level.paid : level.free, state);
    if (isPaid && level.openRarity >= 0) {
        row[0].Root()->GetComponent<Widget>()->SetSprite(Text("Panels/slot_{0}", level.openRarity));
        row[0].iconImg->SetActive(true);
        row[0].iconImg->SetSprite("Signs/cards");
    }
    for (int i = 0; i < row.Count(); i++) {
        row[i].SetClick([this, state, isPaid, level] {
            if (state == RewardState::Ready && onClaim) onClaim(level.level, isPaid);
            if (state != RewardState::Ready && onRefused) onRefused(level, isPaid);
        });
    }
}

std::vector<Reward> SumOf(const std::vector<Reward>& rewards) {
    std::vector<Reward> sums;
    for (const Reward& reward : rewards) {
        auto same = std::ranges::find_if(
            sums, [&](const Reward& sum) { return sum.type == reward.type && sum.config == reward.config; });
        same == sums.end() ? sums.push_back(reward) : void(same->num += reward.num);
    }
    return sums;
}

}  // namespace vobrk
