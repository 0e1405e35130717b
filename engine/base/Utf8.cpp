#include "engine/base/Utf8.h"

#include <cstdlib>

namespace vobrk {

namespace {

// The length of the character at `at`. Negative if it is broken: the length of the piece that counts as one.
int LengthAt(std::string_view text, size_t at) {
    auto lead = static_cast<unsigned char>(text[at]);
    if (lead < 0x80) return 1;
    int length = lead < 0xC2 ? 0 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : lead < 0xF5 ? 4 : 0;
    // The second byte's range leaves out overlong forms, surrogates and what lies beyond the last character.
    unsigned char low = lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
    unsigned char high = lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
    for (int k = 1; k < length; k++) {
        if (at + k >= text.size()) return -k;
        auto byte = static_cast<unsigned char>(text[at + k]);
        if (byte < low || byte > high) return -k;
        low = 0x80;
        high = 0xBF;
    }
    return length == 0 ? -1 : length;
}

}  // namespace

bool IsUtf8(std::string_view text) {
    for (size_t i = 0; i < text.size();) {
        int length = static_cast<unsigned char>(text[i]) < 0x80 ? 1 : LengthAt(text, i);
        if (length < 0) return false;
        i += length;
    }
    return true;
}

std::string RepairedUtf8(std::string_view text) {
    std::string repaired;
    for (size_t i = 0; i < text.size();) {
        int length = LengthAt(text, i);
        repaired += length > 0 ? text.substr(i, length) : "\uFFFD";
        i += std::abs(length);
    }
    return repaired;
}

int Utf16Length(std::string_view text) {
    int units = 0;
    for (unsigned char byte : text) {
        if ((byte & 0xC0) != 0x80) units += byte >= 0xF0 ? 2 : 1;
    }
    return units;
}

std::string_view Utf16Prefix(std::string_view text, int length) {
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view next = rest;
        length -= TakeCharacter(next) > 0xFFFF ? 2 : 1;
        if (length < 0) break;
        rest = next;
    }
    return text.substr(0, text.size() - rest.size());
}

char32_t TakeCharacter(std::string_view& text) {
    unsigned char lead = text[0];
    size_t length = lead < 0x80 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    if (!IsUtf8(text.substr(0, length))) {
        text.remove_prefix(1);
        return 0xFFFD;
    }
    char32_t character = length == 1 ? lead : lead & (0x7F >> length);
    for (size_t i = 1; i < length; i++) character = character << 6 | (text[i] & 0x3F);
    text.remove_prefix(length);
    return character;
}

}  // namespace vobrk
