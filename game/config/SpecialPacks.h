#pragma once
#include <vector>

#include "game/config/tables/Settings.h"

// Packs that also give boxes on later days, by their keys in GiftpackConfig.
namespace vobrk {

// These are bought one after the other. Each gives a box a day for some days.
namespace FirstPurchases {

constexpr int packs[] = {1000000, 13003000, 10000700}, days = 3;

inline const std::vector<int>& BoxesOf(int tier) {
    const auto& row = *BaseSettingConfig::Instance->Get("FirstRechargeBox");
    return tier == 0 ? row.Value3 : tier == 1 ? row.Value4 : row.Value5;
}

}  // namespace FirstPurchases

namespace MonthCards {

constexpr int dailyBox = 50000001;

struct Card {
    int first, later;  // the first pack of its kind is cheaper than later ones
    int days;
};
constexpr Card cards[] = {{1000013, 1000014, 7}, {1000015, 1000016, 30}};  // for a week, for a month

}  // namespace MonthCards

}  // namespace vobrk
