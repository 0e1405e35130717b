#pragma once
#include <string>
#include <string_view>

namespace vobrk {

bool IsUtf8(std::string_view text);

// The text with U+FFFD in place of whatever is not UTF-8.
std::string RepairedUtf8(std::string_view text);

// Texts are UTF-8, but their lengths and limits are counted in UTF-16 units.
int Utf16Length(std::string_view text);

}  // namespace vobrk
