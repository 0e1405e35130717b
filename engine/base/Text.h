#pragma once
#include <fmt/core.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

// Text("{0} {1}", a, b). The pattern is checked when compiling.
template <class... Args>
std::string Text(fmt::format_string<Args...> pattern, Args&&... args) {
    return fmt::vformat(pattern, fmt::make_format_args(args...));
}

// "a_b_" at "_" is "a", "b" and "". Without a separator there is one part, the text itself.
std::vector<std::string> Split(std::string_view text, char separator);

// Texts or numbers, with the separator between them.
template <class Item>
std::string Join(const std::vector<Item>& items, std::string_view separator) {
    std::string text;
    for (const Item& item : items) {
        if (&item != items.data()) text += separator;
        text += Text("{0}", item);
    }
    return text;
}

}  // namespace vobrk
