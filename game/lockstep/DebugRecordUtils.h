#pragma once
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace vobrk {

// Turns values into texts, for the records that show where two clients began to differ.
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
    // Each element is followed by a comma.
    template <class T>
    static std::string ToString(const std::vector<T>& values) {
        std::string text;
        for (const T& value : values) text += ToString(value) + ",";
        return text;
    }
};

}  // namespace vobrk
