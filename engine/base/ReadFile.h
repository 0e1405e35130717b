#pragma once
#include <filesystem>
#include <optional>
#include <string>

namespace vobrk {

// All of a file; none when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

}  // namespace vobrk
