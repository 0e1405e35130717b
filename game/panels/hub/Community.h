#pragma once
#include <string>

namespace vobrk {

// The address of a page where the game's players meet. Addresses of posts are settings of the build,
// addresses of stores are in BaseSettingConfig. Empty if none is set.
std::string CommunityAddress(const std::string& setting);
void Visit(const std::string& address);
void SendCode(const std::string& code);  // the hub shows the result

}  // namespace vobrk
