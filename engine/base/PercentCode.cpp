#include "engine/base/PercentCode.h"

#include <charconv>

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

std::string PercentDecode(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); i++) {
        unsigned char byte = 0;
        std::string_view digits = text[i] == '%' ? text.substr(i + 1, 2) : "";
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16);
        bool isCoded = digits.size() == 2 && error == std::errc() && end == digits.data() + 2;
        decoded += isCoded ? static_cast<char>(byte) : text[i];
        if (isCoded) i += 2;
    }
    return decoded;
}

}  // namespace vobrk
