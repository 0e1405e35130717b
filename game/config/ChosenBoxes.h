#pragma once
#include "game/config/tables/Materials.h"

namespace vobrk {

// A box that players own, and open by choosing what they want of it.
inline bool OpensByChoice(const MaterialConfigRow& material) { return material.OpenType == 2; }

}  // namespace vobrk
