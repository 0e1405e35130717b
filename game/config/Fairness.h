#pragma once
#include <string>
#include <vector>

namespace vobrk {

// Where the tables in use break what players are promised: nothing that money buys helps in a battle, and the
// odds of what they draw add up.
std::vector<std::string> FindUnfairRows();

}  // namespace vobrk
