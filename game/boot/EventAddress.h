#pragma once
#include <string>
#include <vector>

namespace vobrk {

// The address under which the operator's log server takes an event with its values.
std::string EventAddress(int event, const std::string& uid, const std::vector<std::string>& values);

}  // namespace vobrk
