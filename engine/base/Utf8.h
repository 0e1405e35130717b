#pragma once
#include <string>
#include <string_view>

namespace vobrk {

bool IsUtf8(std::string_view text);

// The text with U+FFFD in place of whatever is not UTF-8.
std::string RepairedUtf8(std::string_view text);

// Texts are UTF-8, but their lengths and limits are counted in UTF-16 units.
int Utf16Length(std::string_view text);
std::string_view Utf16Prefix(std::string_view text, int length);  // its beginning, in whole characters

// Cuts the first character off a text that isn't empty. A byte that begins none reads as U+FFFD.
char32_t TakeCharacter(std::string_view& text);

}  // namespace vobrk
