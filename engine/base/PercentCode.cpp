#include "engine/base/PercentCode.h"

#include "engine/base/Text.h"

namespace vobrk {

std::string PercentEncode(std::string_view text) {
    std::string encoded;
    for (char c : text) {
        bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                       std::string_view("-._~").find(c) != std::string_view::npos;
        encoded += isPlain ? std::string(1, c) : Text("%{0:02X}", static_cast<unsigned char>(c));
    }
    return encoded;
}

}  // namespace vobrk
