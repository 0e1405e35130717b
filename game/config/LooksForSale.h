#pragma once

// How tables say where a look is sold.
namespace vobrk::LooksForSale {

constexpr int skinInPacks = 2;     // as SkinConfig's UnlockMoneyType: no money buys it alone
constexpr int effectForMoney = 1;  // as the EffectType of a way to appear

}  // namespace vobrk::LooksForSale
