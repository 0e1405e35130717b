#pragma once

// Players exchange steles for a card or sigil of their choice. There is a kind of stele for each kind of
// goods, in the same order as in the setting with their prices.
namespace vobrk::Steles {

enum Kind { ForLegends, ForEpics, ForSigils };

constexpr int epic = 2, legend = 3;  // rarities of the cards

}  // namespace vobrk::Steles
