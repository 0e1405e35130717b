#pragma once
#include <array>
#include <optional>
#include <string_view>
#include <utility>

namespace vobrk {

// The names of an enumeration's values, taken from the compiler, so that an enum
// whose names are stored or read needs no second list. Knows the values 0 to 255.
namespace detail {

template <class E, E value>
consteval std::string_view RawEnumName() {
    std::string_view text =
        __PRETTY_FUNCTION__;  // "... value = vobrk::Key::Name; ...]"; a number when unnamed
    text.remove_prefix(text.find("value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    if (text.starts_with("(anonymous")) text.remove_prefix(text.find("::"));  // clang's, before a name
    if (text.front() == '(' || text.front() == '-' || (text.front() >= '0' && text.front() <= '9')) return {};
    size_t scope = text.rfind("::");
    return scope == text.npos ? text : text.substr(scope + 2);
}

template <class E, size_t... values>
consteval auto AllEnumNames(std::index_sequence<values...>) {
    return std::array{RawEnumName<E, static_cast<E>(values)>()...};
}

template <class E>
inline constexpr auto enumNames = AllEnumNames<E>(std::make_index_sequence<256>());

}  // namespace detail

// Empty for a value without a name.
template <class E>
std::string_view EnumName(E value) {
    auto index = static_cast<size_t>(value);
    return index < detail::enumNames<E>.size() ? detail::enumNames<E>[index] : std::string_view();
}

// Compared without regard to (ASCII) case.
template <class E>
std::optional<E> EnumFromName(std::string_view name) {
    auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + ('a' - 'A') : letter; };
    for (size_t i = 0; i < detail::enumNames<E>.size() && !name.empty(); i++) {
        std::string_view one = detail::enumNames<E>[i];
        if (one.size() == name.size() && std::equal(one.begin(), one.end(), name.begin(),
                                                    [&](char a, char b) { return lower(a) == lower(b); })) {
            return static_cast<E>(i);
        }
    }
    return {};
}

}  // namespace vobrk
