#pragma once
#include <string>
#include <vector>

namespace vobrk {

// Finds rows of the tables in use that break a promise to players: nothing that money buys helps in a battle,
// and the chances of each draw add up.
std::vector<std::string> FindUnfairRows();

}  // namespace vobrk
