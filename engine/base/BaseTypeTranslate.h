#pragma once
#include <cstdint>
#include <string_view>

namespace vobrk {

// Text to number, for tables, commands and stored texts. Blanks around the number and a leading "+" are
// fine; anything else that is no number, or is out of the type's range, is refused with an exception.
class BaseTypeTranslate {
public:
    static int32_t ToInt(std::string_view str);
    static uint32_t ToUInt(std::string_view str);
    static int64_t ToLong(std::string_view str);
    static uint64_t ToULong(std::string_view str);
    static int16_t ToShort(std::string_view str);
    static uint16_t ToUShort(std::string_view str);
    static uint8_t ToByte(std::string_view str);
    static bool ToBool(std::string_view str);    // a byte that is not 0; "true" is no bool
    static float ToFloat(std::string_view str);  // "1,000.5" is fine too, whatever the system's language
    static double ToDouble(std::string_view str);

    static std::string_view ToTranslateString(bool value) { return value ? "1" : "0"; }
};

}  // namespace vobrk
