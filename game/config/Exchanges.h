#pragma once
#include "game/config/HubPages.h"

// Rows of TaskConfig that exchange an event's coins, and that only some players have.
namespace vobrk::Exchanges {

constexpr int ofAnniversary = HubPages::Shop;
constexpr int ofHighRanks = 121;  // from FirstRanks::season on

constexpr int candy = 1243;  // the anniversary's coin

}  // namespace vobrk::Exchanges
