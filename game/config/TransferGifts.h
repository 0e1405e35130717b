#pragma once

// Gifts for players who have moved here from the test server.
namespace vobrk::TransferGifts {

// The kinds of goods to choose from, as requests number them.
enum Choice { LegendaryCard = 1, EpicCard, Skin };

constexpr int boxDays[] = {7, 14, 30};  // the days on which a box opens

}  // namespace vobrk::TransferGifts
