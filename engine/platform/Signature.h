#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// By which somebody shows that a text comes from who knows the secret, as lower-case hexadecimal digits
// (HMAC with SHA-256).
std::string SignatureOf(std::string_view text, std::string_view secret);
bool IsSigned(std::string_view text, std::string_view secret, std::string_view signature);

}  // namespace vobrk
