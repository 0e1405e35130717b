#include "game/account/ForgedWeapons.h"

#include <algorithm>
#include <set>

#include "engine/base/Kept.h"
#include "game/account/UserDataManager.h"
#include "game/run/loadouts/WeaponSerialize.h"

namespace vobrk {

namespace {

// Also those that the player has laid down. After a run the service has none left.
Kept<std::set<std::string>> forged{Lifetime::Scene};

void Set(const std::string& weaponSerialize) {
    UserDataManager& user = *UserDataManager::Instance();
    for (const std::string& name : NamesOfWeapons(user.weaponSerialize).value_or(std::vector<std::string>()))
        forged->insert(name);
    user.weaponSerialize = user.weaponSerializeBackUp = weaponSerialize;
}

}  // namespace

void ForgedWeapons::Take(const std::string& weapon) {
    Set(WithForgedWeapon(UserDataManager::Instance()->weaponSerialize, weapon));
    forged->insert(weapon);
}

bool ForgedWeapons::Carry(const std::string& weaponSerialize) {
    const auto names = NamesOfWeapons(weaponSerialize);
    const auto carried = NamesOfWeapons(UserDataManager::Instance()->weaponSerialize);
    const bool isForged =
        names && std::ranges::all_of(*names, [&](const std::string& name) {
            return forged->contains(name) || (carried && std::ranges::count(*carried, name) > 0);
        });
    if (isForged) Set(weaponSerialize);
    return isForged;
}

}  // namespace vobrk
