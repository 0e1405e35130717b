#pragma once
#include <string>

namespace vobrk {

// Makes a new database from all that can still be read of a damaged one. What is missing there comes from its
// copy. All three are names of SaveFiles. Throws if another process still uses the damaged one.
void Rescue(const std::string& damaged, const std::string& copy, const std::string& rescued);

}  // namespace vobrk
