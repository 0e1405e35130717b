#pragma once
#include <string>
#include <string_view>

namespace vobrk::BuildSetting {

// What a build is given and no code contains: addresses, channel, passwords. From
// content/settings/BuildSetting.json. Throws when it is missing. Never log one.
std::string Get(std::string_view name);

// Another value for this run, such as the address of a server that it brings along.
void Set(std::string_view name, std::string value);

}  // namespace vobrk::BuildSetting
