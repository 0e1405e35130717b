#pragma once
#include "game/config/PassPacks.h"
#include "game/config/tables/CardPools.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

struct S2C_MagicBoxManualView;

namespace Manual {

const S2C_MagicBoxManualView& Own();

// What buyers get on a level. The card depends on the type that they have chosen.
Reward SpecialOf(const MagicBoxManualConfigRow& row, int cardType);

}  // namespace Manual

}  // namespace vobrk
