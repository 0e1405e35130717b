#pragma once
#include <string>

namespace vobrk {

// Makes a new database of all that can still be read of a damaged one; where something is missing, also of
// its copy. All are names of SaveFiles. Throws when another process still uses the damaged one.
void Rescue(const std::string& damaged, const std::string& copy, const std::string& rescued);

}  // namespace vobrk
