#pragma once
#include <string>

namespace vobrk {

// Loads what a service reads of the content: design tables, and what players may be called. Inside the game it
// is there already.
void LoadContent(const std::string& folder = "content");

}  // namespace vobrk
