#pragma once
#include <string>
#include <string_view>

namespace vobrk::BuildSetting {

// What a build is given: addresses, channel, keys. From content/settings/BuildSetting.json. Throws when it is
// missing. Every copy of the game has the keys: they are no secrets, but must stay as they are. With another
// SaveFilePassword no game reads what it has kept, and guests lose their accounts.
std::string Get(std::string_view name);

// Sets another value until the program ends, such as the address of a server that it brings along.
void Set(std::string_view name, std::string value);

}  // namespace vobrk::BuildSetting
