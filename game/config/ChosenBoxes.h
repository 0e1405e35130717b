#pragma once
#include "game/config/tables/Materials.h"

namespace vobrk {

// Whether players choose what they want when they open this box.
inline bool OpensByChoice(const MaterialConfigRow& material) { return material.OpenType == 2; }

}  // namespace vobrk
