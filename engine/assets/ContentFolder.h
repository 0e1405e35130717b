#pragma once
#include <filesystem>

namespace vobrk {

std::filesystem::path ProgramFolder();

// The game's own: beside the program, where one stands, or two folders above the program, as in a checkout.
std::filesystem::path ContentFolder();

}  // namespace vobrk
