#pragma once
#include "game/config/tables/CardPools.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk::Manual {

enum Tier { None, Gold, Diamond };

// What buyers get on a level: its card goes by the kind that they have chosen.
Reward SpecialOf(const MagicBoxManualConfigRow& row, int cardType);

}  // namespace vobrk::Manual
