#include "game/config/KeyIndex.h"

#include <bit>

namespace vobrk {

void KeyIndex::Reserve(int rows) {
    slots.assign(std::bit_ceil(2 * uint32_t(rows) + 1), Slot());
    mask = uint32_t(slots.size()) - 1;
}

}  // namespace vobrk
