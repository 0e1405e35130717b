#pragma once
#include <string_view>

namespace vobrk {

// The bare name of a class, the same from every compiler (typeid's is not).
template <class T>
constexpr std::string_view TypeName() {
    std::string_view text =
        __PRETTY_FUNCTION__;  // "... [with T = vobrk::Name; ...]" or "... [T = vobrk::Name]"
    text.remove_prefix(text.find("T = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    size_t scope = text.rfind("::", text.find('<'));
    return scope == text.npos ? text : text.substr(scope + 2);
}

}  // namespace vobrk
