#pragma once
#include <string>

namespace vobrk {

class PropertyHolder;
struct CardConfigRow;
struct SelectRewardItemData;

// Gives a player a chosen reward. What this scene doesn't carry over changes what the player has in the next
// one, and nothing here.
void TakeReward(PropertyHolder& holder, const SelectRewardItemData& reward, int weaponIndex);
void TakeRewardCard(PropertyHolder& holder, const CardConfigRow& row);
void TakeCardPackageCard(PropertyHolder& holder, const CardConfigRow& row);

}  // namespace vobrk
