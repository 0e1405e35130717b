#pragma once
#include <string>
#include <vector>

namespace vobrk::Records {

// The recorded runs, by the names of their rooms, and the levels of one that can be watched, in their order.
std::vector<std::string> Runs();
std::vector<int> Levels(const std::string& run);
std::string FolderOf(const std::string& run);

}  // namespace vobrk::Records
