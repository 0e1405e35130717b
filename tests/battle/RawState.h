#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/LvVector2.h"
#include "engine/base/Text.h"

namespace vobrk {

// Collects the state of a battle, number by number and with every bit. The result is a hash, and if wanted
// also lines that people can compare.
class RawState {
public:
    bool keepsLines = false;

    template <class... Numbers>
    void Line(std::string_view name, const Numbers&... numbers) {
        if (keepsLines) lines += name;
        for (char letter : name) Add(letter);
        (Number(numbers), ...);
        if (keepsLines) lines += '\n';
    }
    void Text(std::string_view text) {
        for (char letter : text) Add(letter);
        if (keepsLines) (lines += text) += '\n';
    }

    uint64_t Hash() const { return hash; }
    std::string TakeLines() { return std::exchange(lines, {}); }

private:
    void Number(FP number) { Number(number.RawValue()); }
    void Number(LvVector2 vector) {
        Number(vector.x);
        Number(vector.y);
    }
    void Number(int64_t number) {
        Add(static_cast<uint64_t>(number));
        if (keepsLines) lines += vobrk::Text(" {0}", number);
    }
    void Add(uint64_t word) {
        hash = (hash ^ word) * 0x9E3779B97F4A7C15;
        hash ^= hash >> 29;
    }

    uint64_t hash = 0;
    std::string lines;
};

}  // namespace vobrk
