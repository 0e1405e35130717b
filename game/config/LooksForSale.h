#pragma once

// How tables say whether a skin or an effect is for sale.
namespace vobrk::LooksForSale {

constexpr int skinInPacks = 2;     // as SkinConfig's UnlockMoneyType: sold only as part of a pack
constexpr int effectForMoney = 1;  // as the EffectType of a way to appear: sold alone

}  // namespace vobrk::LooksForSale
