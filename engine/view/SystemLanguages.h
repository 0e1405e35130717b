#pragma once
#include <string>
#include <vector>

namespace vobrk {

std::vector<std::string> SystemLanguages();  // "en", "zh"; what the player prefers first

}  // namespace vobrk
