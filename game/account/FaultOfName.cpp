#include "game/account/FaultOfName.h"

#include "game/core/TextUtils.h"
#include "game/ui/UIUtils.h"
#include "game/words/NameRule.h"

namespace vobrk {

std::string FaultOfName(const std::string& name) {
    switch (FaultIn(name)) {
        case NameFault::Length:
            return Utils::GetTranslationSafely("昵称长度非法");
        case NameFault::Characters:
            return Utils::GetTranslationSafely("昵称非法");
        case NameFault::Forbidden:
            return UIUtils::FastGetBaseTxLocalizeConfigLocalize("IsSensitive", 0);
        case NameFault::None:
            break;
    }
    return "";
}

}  // namespace vobrk
