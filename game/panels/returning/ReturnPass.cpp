#include "game/panels/returning/ReturnPass.h"

#include "game/account/UserDataManager.h"
#include "game/config/tables/PlayerReturn.h"

namespace vobrk::ReturnPass {

namespace {

const S2C_PlayerReturnBattlePass& Pass() { return UserDataManager::Instance()->playerReturnBattlePassData; }

RewardState StateOf(const BaseProtocol::Ints& taken, int level, bool isOpen) {
    const auto place = static_cast<size_t>(level - 1);
    if (place < taken.size() && taken[place] == 1) return RewardState::Taken;
    return isOpen && level <= Pass().battlePassLevel ? RewardState::Ready : RewardState::Short;
}

}  // namespace

bool IsBought() { return Pass().battlePassBuyType == 1; }

bool IsFull() { return Pass().battlePassLevel >= PlayerReturnBattlePassConfig::Instance->NumRows(); }

std::vector<TrackLevel> Levels() {
    std::vector<TrackLevel> levels;
    for (auto& row : PlayerReturnBattlePassConfig::Instance->rowList()) {
        levels.push_back({.level = row.ID,
                          .free = RewardsOf(row.Type, row.Config, row.Num),
                          .paid = RewardsOf(row.TypeAdvance, row.ConfigAdvance, row.NumAdvance),
                          .freeState = StateOf(Pass().battlePassItem, row.ID, true),
                          .paidState = StateOf(Pass().battlePassSpecialItem, row.ID, IsBought())});
    }
    return levels;
}

RewardTrack::Progress Progress() {
    const int level = Pass().battlePassLevel;
    const auto* next = PlayerReturnBattlePassConfig::Instance->GetAt(level);
    return {.level = level,
            .exp = next ? Pass().battlePassExp : 1,
            .expOfLevel = next ? next->TargetExp : 1,
            .isBought = IsBought()};
}

}  // namespace vobrk::ReturnPass
