#pragma once

// What welcomes whoever has moved here from the test server.
namespace vobrk::TransferGifts {

// As the requests number what can be chosen.
enum Choice { LegendaryCard = 1, EpicCard, Skin };

constexpr int boxDays[] = {7, 14, 30};  // on which a box opens

}  // namespace vobrk::TransferGifts
