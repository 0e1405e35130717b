#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// Digests as lower-case hexadecimal digits. They name files, and tell whether two clients have the same data;
// they don't protect anything. Written here because modules that compare states must build without any
// library of the system.
std::string Sha1(std::string_view bytes);
std::string Md5(std::string_view bytes);

}  // namespace vobrk
