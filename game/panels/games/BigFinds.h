#pragma once
#include "game/config/tables/WeeklyGames.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

// The most valuable finds in a layer of the mine. The code is in GoldMinerLayersNotification.cpp.
struct BigFind : Elements {
    struct Find {
        Reward reward;
        int rarity;
    };
    Group<UIGoodsItem> goodsItem{*this, "goodsItem"};

    static std::vector<Find> Of(const WeeklyGoldMinerConfigRow& layer);
    void Show(const Find& find, bool isFound = false);
};

}  // namespace vobrk
