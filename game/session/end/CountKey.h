#pragma once
#include <string>

namespace vobrk {

// The row of CountConfig that says what this run earns, by its mode and by how many scenes were finished.
// There may be none.
std::string CountKey(int scenes);

}  // namespace vobrk
