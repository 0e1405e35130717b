#pragma once
#include <filesystem>

namespace vobrk {

std::filesystem::path ProgramFolder();

// The game's own content: beside the program, in the current folder, or two folders above the program, as in
// a checkout.
std::filesystem::path ContentFolder();

}  // namespace vobrk
