#include "engine/base/ReadFile.h"

#include <algorithm>
#include <fstream>

namespace vobrk {

std::optional<std::string> ReadFile(const std::filesystem::path& path, uintmax_t from, uintmax_t to) {
    std::error_code missing;
    to = std::min(to, std::filesystem::file_size(path, missing));
    if (missing || from > to) return {};
    std::string bytes(to - from, 0);
    std::ifstream file(path, std::ios::binary);
    if (from > 0) file.seekg(static_cast<std::streamoff>(from));
    if (!file.read(bytes.data(), std::ssize(bytes))) return {};
    return bytes;
}

}  // namespace vobrk
