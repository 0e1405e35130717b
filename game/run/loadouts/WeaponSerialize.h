#pragma once
#include <optional>
#include <string>
#include <vector>

namespace vobrk {

// The weapons that a player carries, as C2S_PlayerWeaponSerialize writes them, with the character's own in
// place of those that this client's tables don't have.
std::string KnownWeapons(const std::string& weaponSerialize);

// Their names in their order, without the character's own. None: no client writes such a text.
std::optional<std::vector<std::string>> NamesOfWeapons(const std::string& weaponSerialize);
// The other way round.
std::string WeaponsNamed(const std::vector<std::string>& names);

// A character carries one in hand and one at the back: what is forged takes the place of its own.
constexpr size_t mostForgedWeapons = 2;

// With these in hand, and the other forged ones behind them.
std::string WithForgedWeapons(const std::string& weaponSerialize, const std::string& more);
// Whether both are the same forged weapons, in whatever hand.
bool AreSameWeapons(const std::string& weaponSerialize, const std::string& other);

}  // namespace vobrk
