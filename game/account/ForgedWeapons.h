#pragma once
#include <string>
#include <vector>

// What has been forged for the next run. Weapons that lie in the town for anybody stay there.
namespace vobrk::ForgedWeapons {

void Take(const std::string& weapon);  // it was paid: from now on the player carries it
std::vector<std::string> Names();      // what waits
bool HaveRoom();                       // for another one
// Notes in which hands the player holds them now. Returns false and changes nothing if these are other
// weapons.
bool Carry(const std::string& weaponSerialize);

}  // namespace vobrk::ForgedWeapons
