#pragma once
#include <string>
#include <string_view>

namespace vobrk::BuildSetting {

// What a build is given and no code contains, such as passwords, from
// content/settings/BuildSetting.json. Throws when it is missing. Never log one.
std::string Get(std::string_view name);

}  // namespace vobrk::BuildSetting
