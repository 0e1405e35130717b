#pragma once
#include <array>
#include <cstddef>
#include <type_traits>

#include "engine/world/Component.h"

namespace vobrk {

// dynamic_cast for look-ups. All objects of one class have their T in the same place,
// so the answer is remembered for each class.
template <class T>
T* ComponentCast(Component* component) {
    if constexpr (std::is_same_v<T, Component>) {
        return component;
    } else {
        struct Answer {
            bool isKnown = false, isFound = false;
            int offset = 0;
        };
        static std::array<Answer, Component::MostClasses> answers;

        Answer& answer = answers[component->ClassNumber()];
        if (!answer.isKnown) {
            T* found = dynamic_cast<T*>(component);
            answer = {true, found != nullptr};
            if (found) {
                answer.offset =
                    static_cast<int>(reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component));
            }
        }
        if (!answer.isFound) return nullptr;
        return reinterpret_cast<T*>(reinterpret_cast<char*>(component) + answer.offset);
    }
}

}  // namespace vobrk
