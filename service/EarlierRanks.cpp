#include "service/EarlierRanks.h"

#include <algorithm>

#include "game/config/tables/PlayerLevels.h"
#include "game/protocol/messages/LoginMessages.h"
#include "service/kit/Letters.h"

namespace vobrk {

namespace {

// What each rank opened at that time, from the first rank on.
const std::vector<std::vector<int>> opened{{0, 4, 5, 12, 15, 21},
                                           {1, 3, 14, 16, 18, 40},
                                           {10, 11, 17, 37},
                                           {22, 23, 24, 25, 38, 41},
                                           {6, 7, 8, 9, 13, 19, 45},
                                           {20, 26, 27},
                                           {},
                                           {30, 35, 36},
                                           {31, 39},
                                           {34},
                                           {43, 44},
                                           {},
                                           {},
                                           {42},
                                           {},
                                           {32}};

// Whether the account is older than today's ranks: they count from the first login that came here.
bool IsOlder(Service& service, const std::string& uid) {
    constexpr const char* name = "ranks are promoted since";
    int64_t begins = service.profiles.Number("", name);
    if (begins == 0) service.profiles.SetNumber("", name, begins = service.Now() / 1000);
    return service.accounts.Find(uid).value().created < begins;
}

void KeepOpen(S2C_Login& profile) {
    auto& open = profile.unlockItem;
    for (size_t rank = 0; rank < opened.size() && static_cast<int>(rank) < profile.hunterLevel; rank++) {
        for (int item : opened[rank]) {
            if (std::ranges::count(open, item) == 0) open.push_back(item);
        }
    }
}

// What is in the boxes of all ranks up to the account's, without goods that can be had only once and are
// there already.
std::vector<Goods::Good> BoxesUpTo(const S2C_Login& profile) {
    std::vector<Goods::Good> all;
    for (const NewHunterConfigRow& rank : NewHunterConfig::Instance->rowList()) {
        if (rank.ID < 2 || rank.ID > profile.hunterLevel) continue;
        for (const Goods::Good& good : Goods::DrawBox(rank.NewTreasureConfig)) {
            if (Goods::IsOwned(profile, good.type, good.config)) continue;
            auto same = std::ranges::find_if(
                all, [&](auto& one) { return one.type == good.type && one.config == good.config; });
            same == all.end() ? all.push_back(good) : void(same->num += good.num);
        }
    }
    return all;
}

}  // namespace

void KeepEarlierRank(Service& service, const std::string& uid) {
    constexpr const char* name = "earlier rank was kept";
    if (!IsOlder(service, uid) || service.profiles.Number(uid, name) > 0) return;
    service.profiles.SetNumber(uid, name, 1);
    service.profiles.Change(uid, &KeepOpen);
    const std::vector<Goods::Good> boxes = BoxesUpTo(service.profiles.Of(uid));
    if (!boxes.empty()) Letters::Send(service, uid, "猎魔之路的宝箱", "猎魔之路的宝箱说明", boxes);
}

}  // namespace vobrk
