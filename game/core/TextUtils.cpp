#include "game/core/TextUtils.h"

#include <charconv>
#include <cmath>

#include "engine/assets/Localisation.h"
#include "engine/base/Log.h"

namespace vobrk {

std::string Utils::GetTranslationSafely(std::string_view str) {
    return Localisation::Translate(str).value_or(std::string(str));
}

std::string Utils::FormatTranslation(std::string_view term, fmt::format_args args) {
    std::string text = GetTranslationSafely(term);
    try {
        return fmt::vformat(text, args);
    } catch (const std::exception& error) {
        Log::Error("the text for {0} can't be filled in: {1}", term, error.what());
        return text;
    }
}

std::string Utils::GetApiMessageTranslation(int code) {
    return GetTranslationSafely(Text("ApiMessage/{0}", code));
}

std::string Utils::DeltaTimeCountdown(float deltaTime, bool showHour) {
    int seconds = deltaTime > 0 ? static_cast<int>(std::ceil(deltaTime)) : 0;
    if (!showHour) return Text("{0:02}:{1:02}", seconds / 60, seconds % 60);
    return Text("{0:02}:{1:02}:{2:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::tm Utils::GetCurrentTime(int64_t timeStamp) {
    std::time_t seconds = timeStamp;
    std::tm local{};
    localtime_r(&seconds, &local);
    return local;
}

std::string Utils::NumberToChinese(int number) {
    static constexpr std::string_view digits[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    static constexpr std::string_view units[] = {"", "", "十", "百", "千", "万", "十", "百"};
    std::string text = std::to_string(number), words;
    bool isDigit = text[0] >= '0' && text[0] <= '9';
    words = digits[isDigit ? text[0] - '0' : 0];
    if (text.size() == 1) return words;
    if (text.size() < std::size(units)) words += units[text.size()];
    return words + NumberToChinese(std::stoi(text.substr(1)));
}

int Utils::SizeOfInt(int x) {
    int digits = 1;
    while (x >= 10) {
        x /= 10;
        digits++;
    }
    return digits;
}

int Utils::Get1000NumRound(int64_t num) { return static_cast<int>(num / 1000) + (num % 1000 > 499 ? 1 : 0); }

void Utils::GetBaseStrAndLevel(std::string_view str, std::string& baseStr, int& level) {
    size_t end = str.find_last_not_of("0123456789");
    std::string_view digits = str.substr(end == str.npos ? 0 : end + 1);
    level = 0;
    auto [stop, error] = std::from_chars(digits.data(), digits.data() + digits.size(), level);
    if (error != std::errc()) level = 0;
    baseStr = str.substr(0, str.size() - digits.size());
}

std::string Utils::GetWeaponSerialize(std::string_view weaponId) {
    return std::string(weaponId.empty() ? "1" : weaponId) + "^";
}

std::string Utils::GetWeaponSerialize(std::string_view weaponId1, std::string_view weaponId2) {
    if (weaponId1.empty() && weaponId2.empty()) return "";
    return GetWeaponSerialize(weaponId1) + "$" + GetWeaponSerialize(weaponId2);
}

}  // namespace vobrk
