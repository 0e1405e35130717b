#include "game/account/ForgedWeapons.h"

#include "game/account/UserDataManager.h"
#include "game/run/loadouts/WeaponSerialize.h"

namespace vobrk {

namespace {

std::string& Carried() { return UserDataManager::Instance()->weaponSerialize; }

}  // namespace

void ForgedWeapons::Take(const std::string& weapon) {
    Carried() = WithForgedWeapons(Carried(), weapon + "^");
}

std::vector<std::string> ForgedWeapons::Names() {
    return NamesOfWeapons(Carried()).value_or(std::vector<std::string>());
}

bool ForgedWeapons::HaveRoom() { return Names().size() < mostForgedWeapons; }

bool ForgedWeapons::Carry(const std::string& weaponSerialize) {
    const bool areForged = AreSameWeapons(weaponSerialize, Carried());
    if (areForged) Carried() = weaponSerialize;
    return areForged;
}

}  // namespace vobrk
