#include "game/words/ChatLine.h"

#include "engine/base/Utf8.h"
#include "game/words/FilterSensitiveWords.h"

namespace vobrk {

bool IsTooLongToSay(std::string_view line) {
    constexpr int longest = 30;
    return Utf16Length(line) > longest;
}

// Only a line that holds a forbidden word loses its spaces, signs and capitals.
std::string WithoutForbiddenWords(const std::string& line) {
    const std::string masked = FilterSensitiveWords::ChangeToSensitiveWords(line);
    return masked.find('*') == std::string::npos ? line : masked;
}

}  // namespace vobrk
