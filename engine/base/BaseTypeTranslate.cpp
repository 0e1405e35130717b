#include "engine/base/BaseTypeTranslate.h"

#include <algorithm>
#include <charconv>
#include <clocale>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "engine/base/Text.h"

namespace vobrk {

namespace {

std::string_view WithoutBlanks(std::string_view str) {
    constexpr std::string_view blanks = " \t\n\v\f\r";
    size_t first = str.find_first_not_of(blanks);
    return first == str.npos ? "" : str.substr(first, str.find_last_not_of(blanks) - first + 1);
}

template <class Number>
bool Parse(std::string_view str, Number& value) {
    std::string_view digits = WithoutBlanks(str);
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    const bool isMinusZero = std::is_unsigned_v<Number> && digits.starts_with('-');  // "-0", or an error
    if (isMinusZero) digits.remove_prefix(1);
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    return error == std::errc() && end == digits.data() + digits.size() && !(isMinusZero && value != 0);
}

float Read(const char* digits, char** end, locale_t locale, float) { return strtof_l(digits, end, locale); }
double Read(const char* digits, char** end, locale_t locale, double) { return strtod_l(digits, end, locale); }

bool ParseReal(std::string_view str, auto& value) {
    // Other letters than the exponent's would let "inf" and "nan" through.
    if (str.find_first_not_of(" \t\n\v\f\r+-,.0123456789eE") != str.npos) return false;
    std::string digits(WithoutBlanks(str));
    auto point = std::find(digits.begin(), digits.end(), '.');
    digits.erase(std::remove(digits.begin(), point, ','), point);

    // The phones' standard library has no from_chars for fractions. These older functions do the same if they
    // get a fixed locale.
    static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
    char* end = nullptr;
    value = Read(digits.c_str(), &end, plain, value);
    return !digits.empty() && end == digits.c_str() + digits.size() && std::isfinite(value);
}

[[noreturn]] void Refuse(std::string_view str, std::string_view typeName) {
    throw std::runtime_error(Text("{0}Can not Translate To {1}", str, typeName));
}

template <class Number>
Number Translate(std::string_view str, std::string_view typeName) {
    Number value{};
    if (!Parse(str, value)) Refuse(str, typeName);
    return value;
}

template <class Number>
Number TranslateReal(std::string_view str, std::string_view typeName) {
    Number value{};
    if (!ParseReal(str, value)) Refuse(str, typeName);
    return value;
}

}  // namespace

int32_t BaseTypeTranslate::ToInt(std::string_view str) { return Translate<int32_t>(str, "int"); }
uint32_t BaseTypeTranslate::ToUInt(std::string_view str) { return Translate<uint32_t>(str, "uint"); }
int64_t BaseTypeTranslate::ToLong(std::string_view str) { return Translate<int64_t>(str, "long"); }
uint64_t BaseTypeTranslate::ToULong(std::string_view str) { return Translate<uint64_t>(str, "ulong"); }
int16_t BaseTypeTranslate::ToShort(std::string_view str) { return Translate<int16_t>(str, "short"); }
uint16_t BaseTypeTranslate::ToUShort(std::string_view str) { return Translate<uint16_t>(str, "ushort"); }
uint8_t BaseTypeTranslate::ToByte(std::string_view str) { return Translate<uint8_t>(str, "byte"); }
bool BaseTypeTranslate::ToBool(std::string_view str) { return ToByte(str) != 0; }
float BaseTypeTranslate::ToFloat(std::string_view str) { return TranslateReal<float>(str, "float"); }
double BaseTypeTranslate::ToDouble(std::string_view str) { return TranslateReal<double>(str, "double"); }

}  // namespace vobrk
