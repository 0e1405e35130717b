#include "game/account/Setting.h"

#include "game/online/QuillonNetwork.h"

namespace vobrk {

std::string SuffixOf(SettingOf owner) {
    return owner == SettingOf::Account ? QuillonNetwork::player().UserId : std::string();
}

}  // namespace vobrk
