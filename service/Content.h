#pragma once
#include <string>

namespace vobrk {

// Loads the content that a service needs: design tables, and the rules for players' names. Inside the game
// they are loaded already.
void LoadContent(const std::string& folder = "content");

}  // namespace vobrk
