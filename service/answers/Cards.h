#pragma once
#include "game/config/tables/Cards.h"
#include "service/Goods.h"

namespace vobrk {

// For who chooses this card: the card itself, or the pieces that it can be made of for who has it. Refuses
// one that can't grow any more.
Goods::Good CardOrPieces(Service& service, const std::string& uid, const NewCardPackageConfigRow& row);

}  // namespace vobrk
