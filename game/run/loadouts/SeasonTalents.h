#pragma once
#include <string>
#include <vector>

#include "game/config/tables/SeasonTalents.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/run/loadouts/TalentUtil.h"

// The rules by which a season's talents are learned, for the page that shows them and the service.
namespace vobrk::SeasonTalents {

using Learned = std::vector<S2C_TalentData>;  // of one page

int LevelOf(const Learned& learned, int talent);  // 0: not learned
int PointsIn(const Learned& learned);             // that are spent there

// With the reason in words, for the player. What is learned already asks for nothing but room.
TalentUtil::LevelUp CanLevelUp(const SeasonTalentConfigRow& talent, const Learned& learned,
                               std::string& cannotReason);

}  // namespace vobrk::SeasonTalents
