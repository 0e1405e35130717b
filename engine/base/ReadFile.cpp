#include "engine/base/ReadFile.h"

#include <fstream>

namespace vobrk {

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::error_code missing;
    const auto size = std::filesystem::file_size(path, missing);
    if (missing) return {};
    std::string bytes(size, 0);
    std::ifstream file(path, std::ios::binary);
    if (!file.read(bytes.data(), static_cast<std::streamsize>(size))) return {};
    return bytes;
}

}  // namespace vobrk
