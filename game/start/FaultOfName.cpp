#include "game/start/FaultOfName.h"

#include <regex>

#include "engine/base/Utf8.h"
#include "game/app/FilterSensitiveWords.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

std::wstring Wide(std::string_view text) {
    std::wstring wide;
    while (!text.empty()) wide += static_cast<wchar_t>(TakeCharacter(text));
    return wide;
}

}  // namespace

std::string FaultOfName(const std::string& name) {
    int length = Utf16Length(name);
    if (length < 3 || length > 16) return Utils::GetTranslationSafely("昵称长度非法");
    if (!std::regex_match(Wide(name), std::wregex(Wide(Utils::GetTranslationSafely("名称规范正则")))))
        return Utils::GetTranslationSafely("昵称非法");
    if (FilterSensitiveWords::IsContainSensitiveWords(name))
        return UIUtils::FastGetBaseTxLocalizeConfigLocalize("IsSensitive", 0);
    return "";
}

}  // namespace vobrk
