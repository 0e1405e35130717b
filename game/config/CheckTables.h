#pragma once
#include <string>
#include <vector>

#include "game/config/ConfigManager.h"

namespace vobrk {

class AssetPackage;

// What is wrong with the texts of all tables, each with file, line, column and value: cells that don't fit,
// keys that no row has, what fails when the game puts the tables together, and what would be unfair. With the
// game's content, also templates, scenes and animations that it lacks.
std::vector<std::string> CheckTables(ILoadConfig& texts, const AssetPackage* content = nullptr);

}  // namespace vobrk
