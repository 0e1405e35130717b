#pragma once
#include <cstdint>
#include <filesystem>
#include <limits>
#include <optional>
#include <string>

namespace vobrk {

// All of a file, or a part of it; none when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path, uintmax_t from = 0,
                                    uintmax_t to = std::numeric_limits<uintmax_t>::max());

}  // namespace vobrk
