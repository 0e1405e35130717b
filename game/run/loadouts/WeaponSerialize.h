#pragma once
#include <optional>
#include <string>
#include <vector>

namespace vobrk {

// The weapons that a player carries, as C2S_PlayerWeaponSerialize writes them, with the character's own in
// place of those that this client's tables don't have.
std::string KnownWeapons(const std::string& weaponSerialize);

// Their names, without the character's own. None: no client writes such a text.
std::optional<std::vector<std::string>> NamesOfWeapons(const std::string& weaponSerialize);

// With this one in hand, and the one that was there at the back if it isn't the character's own.
std::string WithForgedWeapon(const std::string& weaponSerialize, const std::string& weapon);

}  // namespace vobrk
