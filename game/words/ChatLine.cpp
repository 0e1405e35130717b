#include "game/words/ChatLine.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include "engine/base/Utf8.h"
#include "game/words/FilterSensitiveWords.h"

namespace vobrk {

namespace {

// Line breaks would cover the others' screens.
std::string InOneLine(const std::string& text) {
    auto units = icu::UnicodeString::fromUTF8(text);
    for (int32_t i = 0; i < units.length(); i++) {
        if (u_iscntrl(units.charAt(i))) units.setCharAt(i, u' ');
    }
    std::string line;
    return units.toUTF8String(line);
}

}  // namespace

bool IsTooLongToSay(std::string_view line) {
    constexpr int longest = 30;
    return Utf16Length(line) > longest;
}

// Only a line that holds a forbidden word loses its spaces, signs and capitals.
std::string AsOthersRead(const std::string& text) {
    const std::string line = InOneLine(text), masked = FilterSensitiveWords::ChangeToSensitiveWords(line);
    return masked.find('*') == std::string::npos ? line : masked;
}

}  // namespace vobrk
