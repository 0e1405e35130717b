#pragma once
#include <string>
#include <vector>

#include "game/config/tables/SeasonTalents.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/run/loadouts/TalentUtil.h"

// The rules for learning a season's talents. The page that shows them uses these, and so does the service.
namespace vobrk::SeasonTalents {

using Learned = std::vector<S2C_TalentData>;  // of one page

int LevelOf(const Learned& learned, int talent);  // 0: not learned
int PointsIn(const Learned& learned);             // the points that were spent on this page

// `cannotReason` becomes the reason, as text for the player. If the talent is already learned, this only
// checks its highest level. It never checks the points.
TalentUtil::LevelUp CanLevelUp(const SeasonTalentConfigRow& talent, const Learned& learned,
                               std::string& cannotReason);

}  // namespace vobrk::SeasonTalents
