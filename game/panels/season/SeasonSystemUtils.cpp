#include "game/panels/season/SeasonSystemUtils.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/config/tables/Settings.h"

namespace vobrk::SeasonSystemUtils {

const S2C_SeasonAdventureInfo& Season() { return UserDataManager::Instance()->seasonAdventureData; }
const SeasonConfigRow* Row() { return SeasonConfig::Instance->TryGet(Season().seasonId); }

int GetChooseBattlePassStageById(int battleId) {
    const SeasonConfigRow* row = Row();
    if (!row) return 0;
    const auto place = std::ranges::find(row->BattlePassID, battleId);
    return place == row->BattlePassID.end() ? 0 : static_cast<int>(place - row->BattlePassID.begin());
}

int GetCurBattlePassStage() {
    const auto& passes = Season().battlePassData;
    return passes.empty() ? 0 : GetChooseBattlePassStageById(passes[0].curStageBattlePassId);
}

int CurBattlePass() {
    constexpr int none = -1;
    const auto& passes = Season().battlePassData;
    if (!passes.empty() && passes[0].curStageBattlePassId != none) return passes[0].curStageBattlePassId;
    const SeasonConfigRow* row = Row();
    return row && !row->BattlePassID.empty() ? row->BattlePassID.back() : none;
}

std::vector<const SeasonBattlePassRewardConfigRow*> GetBattlePassRewardRowsById(int battleId) {
    std::vector<const SeasonBattlePassRewardConfigRow*> rows;
    for (auto& row : SeasonBattlePassRewardConfig::Instance->rowList())
        if (row.BattlePassID == battleId) rows.push_back(&row);
    return rows;
}

int GetBattlePassMaxLevelById(int battleId) {
    return static_cast<int>(GetBattlePassRewardRowsById(battleId).size());
}

const S2C_SeasonBattlePass& GetBattlePassDataById(int battleId) {
    static const S2C_SeasonBattlePass none;
    const auto& passes = Season().battlePassData;
    const auto stage = static_cast<size_t>(GetChooseBattlePassStageById(battleId));
    return stage < passes.size() ? passes[stage] : none;
}

int ExpOfLevel() { return Row() ? std::max(1, Row()->Exp) : 1; }

std::vector<Reward> TreasureRewards() {
    const auto* setting = BaseSettingConfig::Instance->TryGet("SeasonTreasureBigReward");
    return setting ? RewardsOf(setting->Value3, setting->Value2, setting->Value4) : std::vector<Reward>();
}

}  // namespace vobrk::SeasonSystemUtils
