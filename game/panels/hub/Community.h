#pragma once
#include <string>

namespace vobrk {

// Where players of the game meet: addresses of posts are settings of the build, those of stores stand in
// BaseSettingConfig. Empty while there is none.
std::string CommunityAddress(const std::string& setting);
void Visit(const std::string& address);
void SendCode(const std::string& code);  // the hub tells how it went

}  // namespace vobrk
