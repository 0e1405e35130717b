#pragma once
#include <fmt/core.h>

#include <cstdint>
#include <string>
#include <string_view>

namespace vobrk {

// Text("{0} {1}", a, b). The pattern is checked when compiling.
template <class... Args>
std::string Text(fmt::format_string<Args...> pattern, Args&&... args) {
    return fmt::vformat(pattern, fmt::make_format_args(args...));
}

}  // namespace vobrk
