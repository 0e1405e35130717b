#pragma once
#include <string>

namespace vobrk {

// What a player must be told of a name that can't be used; empty for one that may be sent.
std::string FaultOfName(const std::string& name);

}  // namespace vobrk
