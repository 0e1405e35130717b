#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <typeinfo>

#include "engine/world/Component.h"

namespace vobrk {

// dynamic_cast for look-ups. All objects of one class have their T in the same place,
// so the answer is remembered for each class: a cast then costs about two nanoseconds.
template <class T>
T* ComponentCast(Component* component) {
    if constexpr (std::is_same_v<T, Component>) {
        return component;
    } else {
        static constexpr ptrdiff_t none = PTRDIFF_MAX;
        struct Answer {
            const std::type_info* type = nullptr;
            ptrdiff_t offset = none;
        };
        static std::array<Answer, 64> answers;

        Component& object = *component;
        const std::type_info& type = typeid(object);
        Answer& answer = answers[reinterpret_cast<uintptr_t>(&type) / 16 % answers.size()];
        if (answer.type != &type) {
            T* found = dynamic_cast<T*>(component);
            answer = {&type,
                      found ? reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component) : none};
        }
        if (answer.offset == none) return nullptr;
        return reinterpret_cast<T*>(reinterpret_cast<char*>(component) + answer.offset);
    }
}

}  // namespace vobrk
