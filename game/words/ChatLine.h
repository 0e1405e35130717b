#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// What players may say to each other in a room. The game asks before it sends a line, and the service before
// the others see it.
bool IsTooLongToSay(std::string_view line);
std::string AsOthersRead(const std::string& text);  // in one line, without forbidden words

}  // namespace vobrk
