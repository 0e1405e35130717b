#include "service/kit/Unlocked.h"

#include <algorithm>

#include "game/config/tables/PlayerLevels.h"
#include "game/protocol/messages/LoginMessages.h"

namespace vobrk {

bool IsUnlocked(Service& service, const std::string& uid, UnlockItem item) {
    const S2C_Login profile = service.profiles.Of(uid);
    auto holds = [item](auto& items) { return std::ranges::count(items, static_cast<int>(item)) > 0; };
    return holds(profile.unlockItem) ||
           std::ranges::any_of(NewHunterConfig::Instance->rowList(), [&](const NewHunterConfigRow& rank) {
               return rank.ID <= profile.hunterLevel && holds(rank.UnlockItemConfig);
           });
}

}  // namespace vobrk
