#pragma once
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace vobrk {

// Texts of the records by which two desynced clients are compared.
class DebugRecordUtils {
public:
    static std::string ToString(const std::string& text) { return text; }
    template <class T>
    static std::string ToString(const T& value) {
        if constexpr (requires { value.ToString(); }) {
            return value.ToString();
        } else {
            return Text("{0}", value);
        }
    }
    template <class T>
    static std::string ToString(const T* value) {
        return value ? ToString(*value) : "null";
    }
    // Each element has a comma behind it.
    template <class T>
    static std::string ToString(const std::vector<T>& values) {
        std::string text;
        for (const T& value : values) text += ToString(value) + ",";
        return text;
    }
};

}  // namespace vobrk
