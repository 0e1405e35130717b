#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// Everything but letters, digits and "-._~" as %XX, fit for any part of a web address.
std::string PercentEncode(std::string_view text);
std::string PercentDecode(std::string_view text);  // what is no %XX stays as it is

}  // namespace vobrk
