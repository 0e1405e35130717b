#pragma once
#include <string>
#include <string_view>

#include "engine/base/LvVector2.h"

namespace vobrk {

// Fixed-point values as texts that keep every bit: the raw value, "4294967296" for 1, and several with "_"
// between them. Texts with too few parts are refused.
class LockvaneTypeTranslate {
public:
    static FP ToFP(std::string_view str);
    static LvVector2 ToLvVector2(std::string_view str);
    static LvVector ToLvVector(std::string_view str);

    static std::string ToTranslateStr(FP value);
    static std::string ToTranslateStr(LvVector2 value);
    static std::string ToTranslateStr(LvVector value);
};

}  // namespace vobrk
