#pragma once
#include <string>

namespace vobrk {

// The weapons that a player carries, as C2S_PlayerWeaponSerialize writes them, with the character's own in
// place of those that this client's tables don't have.
std::string KnownWeapons(const std::string& weaponSerialize);

}  // namespace vobrk
