#pragma once
#include "engine/base/LvVector2.h"
#include "engine/world/FieldReader.h"
#include "game/core/Conversions.h"

namespace vobrk {

// In templates the numbers of simulation parts stand as whole thousandths.
inline void ReadMilli(FieldReader& reader, std::string_view name, FP& value) {
    int whole;
    if (reader.Read(name, whole)) value = Utils::ToMilliFP(whole);
}

inline void ReadMilli(FieldReader& reader, std::string_view name, LvVector2& value) {
    std::vector<int> whole;
    if (!reader.Read(name, whole)) return;
    if (whole.size() != 2) reader.Fail(std::string(name) + " is a pair of numbers");
    value = {Utils::ToMilliFP(whole[0]), Utils::ToMilliFP(whole[1])};
}

}  // namespace vobrk
