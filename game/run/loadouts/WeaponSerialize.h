#pragma once
#include <optional>
#include <string>
#include <vector>

namespace vobrk {

// The weapons that a player carries, as C2S_PlayerWeaponSerialize writes them. Weapons that are missing in
// this client's tables are left out. The character's own weapon replaces the one in hand, or the last one on
// the back.
std::string KnownWeapons(const std::string& weaponSerialize);

// The weapons' names in the same order, without the character's own weapon. None if no client would write
// such a text.
std::optional<std::vector<std::string>> NamesOfWeapons(const std::string& weaponSerialize);
// Makes the text from the names.
std::string WeaponsNamed(const std::vector<std::string>& names);

// A character carries one weapon in hand and one on the back. Forged weapons replace the character's own.
constexpr size_t mostForgedWeapons = 2;

// The new ones are in hand, the other forged ones behind them.
std::string WithForgedWeapons(const std::string& weaponSerialize, const std::string& more);
// Whether both contain the same forged weapons, in any order.
bool AreSameWeapons(const std::string& weaponSerialize, const std::string& other);

}  // namespace vobrk
