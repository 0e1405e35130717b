#include "game/account/connection/LastRoom.h"

#include "game/account/Send.h"
#include "game/app/PlayerPrefsManager.h"

namespace vobrk {

namespace {

std::string Of(const std::string& account) {
    return PlayerPrefsManager::GetPlayerPrefs<std::string>(PlayerPrefsKey::LastJoinRoomName, "", account);
}
void Keep(const std::string& account, const std::string& room) {
    PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::LastJoinRoomName, room, account);
}

}  // namespace

std::string LastRoom::Name() {
    // Older versions kept one room for all accounts. The first account that logs in takes it over.
    if (const std::string ofAll = Of(""); !ofAll.empty() && !SenderId().empty()) {
        Keep(SenderId(), ofAll);
        Keep("", "");
    }
    return Of(SenderId());
}

void LastRoom::Set(const std::string& name) { Keep(SenderId(), name); }

}  // namespace vobrk
