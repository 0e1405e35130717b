#pragma once
#include <array>
#include <optional>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

namespace vobrk {

// The names of an enumeration's values, taken from the compiler, so that an enum
// whose names are stored or read needs no second list. Knows the values 0 to 255.
namespace detail {

template <class E, E value>
consteval const char* WithEnumName() {
    return __PRETTY_FUNCTION__;  // "... value = vobrk::Key::Name; ...]"; a number when unnamed
}

template <class E, size_t... values>
consteval auto AllWithEnumNames(std::index_sequence<values...>) {
    return std::array{WithEnumName<E, static_cast<E>(values)>()...};
}

std::vector<std::string_view> CutOutEnumNames(std::span<const char* const> texts);

// Cut out at run time: compilers would spend a tenth of a file's build time on it.
template <class E>
const std::vector<std::string_view>& EnumNames() {
    static constexpr auto texts = AllWithEnumNames<E>(std::make_index_sequence<256>());
    static const auto names = CutOutEnumNames(texts);
    return names;
}

}  // namespace detail

// Empty for a value without a name.
template <class E>
std::string_view EnumName(E value) {
    auto index = static_cast<size_t>(value);
    const auto& names = detail::EnumNames<E>();
    return index < names.size() ? names[index] : std::string_view();
}

// Compared without regard to (ASCII) case.
template <class E>
std::optional<E> EnumFromName(std::string_view name) {
    auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + ('a' - 'A') : letter; };
    const auto& names = detail::EnumNames<E>();
    for (size_t i = 0; i < names.size() && !name.empty(); i++) {
        std::string_view one = names[i];
        if (one.size() == name.size() && std::equal(one.begin(), one.end(), name.begin(),
                                                    [&](char a, char b) { return lower(a) == lower(b); })) {
            return static_cast<E>(i);
        }
    }
    return {};
}

}  // namespace vobrk
