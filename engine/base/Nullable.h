#pragma once
#include <concepts>
#include <cstddef>
#include <initializer_list>
#include <type_traits>
#include <utility>

namespace vobrk {

// A text or list that may be absent. Stored and sent, an absent one differs from an empty one; in
// the game both read as empty, so only a codec asks IsNull().
template <class T>
class Nullable : public T {
public:
    Nullable() = default;
    Nullable(std::nullptr_t) {}
    Nullable(std::initializer_list<typename T::value_type> values) : T(values), present(true) {}
    template <std::convertible_to<T> U>
    requires(!std::same_as<std::remove_cvref_t<U>, Nullable>) Nullable(U&& value)
        : T(std::forward<U>(value)), present(true) {}

    bool IsNull() const { return !present && this->empty(); }

private:
    bool present = false;
};

}  // namespace vobrk
