#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// What an account can be reached with from any device. The game asks before it sends an address and its
// password, and the service before it takes them.
bool IsEmailAddress(std::string_view text);

enum class PasswordFault { None, Length, Characters };
PasswordFault FaultInPassword(std::string_view password);

// Capitals make no other address.
std::string PlainAddress(std::string_view email);

}  // namespace vobrk
