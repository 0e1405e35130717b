#pragma once
#include "game/level/flow/RewardChoice.h"

namespace vobrk {

// These draw what a player may choose from, and append it to the list.

const CardRewardConfigRow& DrawRewardRow(const CardRewardRandomConfigRow& cardRewardRandomRow);

// Returns the row from which it has drawn.
const CardRewardConfigRow& GetRewardList(const CardRewardRandomConfigRow& cardRewardRandomRow,
                                         const PropertyHolder& holder, RewardList& list);

// The same for a choice in the middle of a level. Cards that the player holds don't come up, and cards that
// go with those come up more often.
const CardRewardConfigRow& GetRewardListIDB(const CardRewardRandomConfigRow& cardRewardRandomRow,
                                            const PropertyHolder& holder, RewardList& list);

// Draws cards of the player's deck. Without a deck it draws from the run's packages.
void AddCardPackage(const PropertyHolder& holder, const CardRewardConfigRow& row, RewardList& list);

}  // namespace vobrk
