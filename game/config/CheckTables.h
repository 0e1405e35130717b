#pragma once
#include <string>
#include <vector>

#include "game/config/ConfigManager.h"

namespace vobrk {

// What is wrong with the texts of all tables, each with file, line, column and value: cells that don't fit,
// keys that no row has, and what fails when the game puts the tables together.
std::vector<std::string> CheckTables(ILoadConfig& texts);

}  // namespace vobrk
