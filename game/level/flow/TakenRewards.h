#pragma once
#include <string>

namespace vobrk {

class PropertyHolder;
struct CardConfigRow;
struct SelectRewardItemData;

// Gives a player a chosen reward. If this scene doesn't carry such things over, nothing changes here: the
// player has the reward in the next scene.
void TakeReward(PropertyHolder& holder, const SelectRewardItemData& reward, int weaponIndex);
void TakeRewardCard(PropertyHolder& holder, const CardConfigRow& row);
void TakeCardPackageCard(PropertyHolder& holder, const CardConfigRow& row);

}  // namespace vobrk
