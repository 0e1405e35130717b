#pragma once
#include <string>
#include <vector>

#include "game/config/tables/SeasonPass.h"
#include "game/config/tables/Seasons.h"
#include "game/panels/kit/RewardRow.h"
#include "game/protocol/messages/SeasonMessages.h"

// The account's season, and the passes of its stages. All functions can be called without a season, too.
namespace vobrk::SeasonSystemUtils {

const S2C_SeasonAdventureInfo& Season();
const SeasonConfigRow* Row();  // null without a season

// Passes by their id. A stage is the place of its pass in the season.
int GetChooseBattlePassStageById(int battleId);
int GetCurBattlePassStage();
int CurBattlePass();  // between two stages the season's last one
std::vector<const SeasonBattlePassRewardConfigRow*> GetBattlePassRewardRowsById(int battleId);
int GetBattlePassMaxLevelById(int battleId);
const S2C_SeasonBattlePass& GetBattlePassDataById(int battleId);
int ExpOfLevel();

std::vector<Reward> TreasureRewards();  // the best of the treasure box

}  // namespace vobrk::SeasonSystemUtils
