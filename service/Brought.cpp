#include "service/Brought.h"

#include "engine/base/Log.h"
#include "game/lockstep/Wire.h"
#include "game/protocol/NetSystemManager.h"
#include "game/run/loadouts/Loadout.h"
#include "service/AccountSnapshot.h"

namespace vobrk {

std::string HeroIn(const Hashtable& room, int number) {
    std::string hero;
    auto* bytes =
        room.Find<Bytes>(RoomProperties::KeyOf(&RoomState::playerRoleDataDic) + std::to_string(number));
    if (!bytes) return hero;
    Contained("a hero",
              [&] { hero = dynamic_cast<const S2C_RoleData&>(*NetSystemManager::GetProtocol(*bytes)).role; });
    return hero;
}

bool BringsItsOwn(Service& service, const std::string& uid, int number, const Hashtable& room) {
    const std::string hero = HeroIn(room, number);
    if (hero.empty()) return false;
    const int gameType = room.Get(RoomProperties::KeyOf(&RoomState::gameType), 0);
    Hashtable own;  // while accounts can't be read everybody plays on
    Contained(uid, [&] { own = LoadoutOf(Snapshot(service, uid), hero, gameType, number).table; });
    for (auto& [key, value] : own) {
        if (room[key] == value) continue;
        Log::Warning("{0} brings another {1} than its account has", uid, key.name);
        return false;
    }
    return true;
}

}  // namespace vobrk
