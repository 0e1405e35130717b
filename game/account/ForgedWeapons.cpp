#include "game/account/ForgedWeapons.h"

#include "game/account/UserDataManager.h"
#include "game/run/loadouts/WeaponSerialize.h"

namespace vobrk {

namespace {

std::string& Carried() { return UserDataManager::Instance()->weaponSerialize; }

void Set(const std::string& weaponSerialize) {
    Carried() = UserDataManager::Instance()->weaponSerializeBackUp = weaponSerialize;
}

}  // namespace

void ForgedWeapons::Take(const std::string& weapon) { Set(WithForgedWeapons(Carried(), weapon + "^")); }

bool ForgedWeapons::HaveRoom() {
    const auto forged = NamesOfWeapons(Carried());
    return !forged || forged->size() < mostForgedWeapons;
}

bool ForgedWeapons::Carry(const std::string& weaponSerialize) {
    const bool areForged = AreSameWeapons(weaponSerialize, Carried());
    if (areForged) Set(weaponSerialize);
    return areForged;
}

}  // namespace vobrk
