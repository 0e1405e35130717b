#pragma once
#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"

namespace vobrk {

// Texts as the game shows them, and the small formats they come in.
namespace Utils {

// The text for a term in the player's language, or the term itself. Every text that is shown goes through
// here.
std::string GetTranslationSafely(std::string_view str);
inline std::string ToTxLocalize(std::string_view str) { return GetTranslationSafely(str); }

// The text for a term, with {0}, {1} … replaced. A text whose places don't fit is shown as it stands.
std::string FormatTranslation(std::string_view term, fmt::format_args args);
template <class... Args>
std::string FormatTerm(std::string_view term, const Args&... args) {
    return FormatTranslation(term, fmt::make_format_args(args...));
}

// The text of a server's return code.
std::string GetApiMessageTranslation(int code);

// "05:00", or "01:05:00" with the hours.
std::string DeltaTimeCountdown(float deltaTime, bool showHour = false);

std::tm GetCurrentTime(int64_t timeStamp);  // Unix seconds as the device's own date and time

std::string NumberToChinese(int number);
int SizeOfInt(int x);              // decimal digits of a number that isn't negative
int Get1000NumRound(int64_t num);  // thousands, halves up

// "Sword12" is "Sword" and 12; without digits at its end a text has level 0.
void GetBaseStrAndLevel(std::string_view str, std::string& baseStr, int& level);

// How a pair of weapons travels: "Sword^", "1^" for none, two of them joined by "$".
std::string GetWeaponSerialize(std::string_view weaponId);
std::string GetWeaponSerialize(std::string_view weaponId1, std::string_view weaponId2);

}  // namespace Utils

}  // namespace vobrk
