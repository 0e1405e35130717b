#include "engine/ui/FittingText.h"

#include <algorithm>

namespace vobrk {

namespace {

constexpr float edges = 12;  // of a button, together

float FreeWidth(const std::string& text, TextStyle style) {
    style.width = 0;
    return LayOutText(text, style).size.x;
}

}  // namespace

bool BreaksWords(const std::string& text, const TextStyle& style) {
    std::string words = text;
    // Chinese has none: it may be broken anywhere.
    std::ranges::replace_if(
        words, [](char byte) { return byte == ' ' || (byte >= '\xe3' && byte <= '\xe9'); }, '\n');
    return FreeWidth(words, style) > style.width;
}

TextStyle FittingStyle(const std::string& text, TextStyle style, bool isButton, float height) {
    auto fits = [&] {
        if (isButton) return FreeWidth(text, style) <= style.width - edges;
        return !BreaksWords(text, style) && (height <= 0 || HasRoom(height, LayOutText(text, style)));
    };
    while (style.size > SmallestLetters && !fits()) style.size = std::max(style.size - 1, SmallestLetters);
    return style;
}

}  // namespace vobrk
