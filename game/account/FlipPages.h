#pragma once
#include <algorithm>
#include <vector>

#include "game/account/UserDataManager.h"
#include "game/config/tables/Activities.h"

namespace vobrk {

// The pages of this season's flip cards, and where the account has got to.
struct FlipPages {
    using Page = FlipCardTurnConfigRow;
    std::vector<const Page*> all;
    int current = 0;

    FlipPages() : FlipPages(UserDataManager::Instance()->activityFlipCardInfo) {}
    explicit FlipPages(const S2C_ActivityFlipCardInfo& state) {
        current = std::max(0, state.curPage);
        for (const Page& page : FlipCardTurnConfig::Instance->rowList())
            if (state.season > 0 && page.Season == state.season) all.push_back(&page);
        std::ranges::stable_sort(all, {}, &Page::Page);
    }
    int Count() const { return static_cast<int>(all.size()); }
    bool IsOver() const { return current >= Count(); }
    const Page* At(int place) const {
        return place >= 0 && place < Count() ? all[static_cast<size_t>(place)] : nullptr;
    }
    const Page* First() const { return At(0); }
    const Page* Shown() const { return all.empty() ? nullptr : At(std::min(current, Count() - 1)); }
    const Page* Next() const { return At(current + 1); }
};

}  // namespace vobrk
