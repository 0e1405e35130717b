#pragma once
#include <string>
#include <vector>

#include "game/config/ConfigManager.h"

namespace vobrk {

class AssetPackage;

// Returns all mistakes in the texts of the tables, each with file, line, column and value: cells of a wrong
// type, keys without a row, errors while the game puts the tables together, and unfair rows. If the game's
// content is given, it also finds missing templates, scenes and animations.
std::vector<std::string> CheckTables(ILoadConfig& texts, const AssetPackage* content = nullptr);

}  // namespace vobrk
