#pragma once

namespace vobrk {

// What players pay with or are given. All numbers from 0 on are ids of materials, also those without a name
// here.
enum class MoneyType {
    Custom = -2,
    None = -1,  // not for sale
    Diamond = 0,
    NewYearMoney = 1,
    Star = 2,
    DollMachineCoin = 3,
    Crystal = 4,
    CatCoin = 35,
    Vouchers = 39,
    MagicSealScroll = 40,
    MagicVoucher2 = 42,
    GodGrit = 100000,
};

}  // namespace vobrk
