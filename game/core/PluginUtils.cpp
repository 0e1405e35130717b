#include "game/core/PluginUtils.h"

#include "engine/base/LocalRandom.h"

namespace vobrk::PluginUtils {

int RandomOfCell(int32_t x, int32_t y, int min, int max) {
    uint64_t a = static_cast<uint64_t>(int64_t{x} * 32769);
    auto b = static_cast<uint32_t>((a + 0xABCD1234) >> 11);
    uint32_t c = static_cast<uint32_t>(a) + 0xB55501DF;
    uint32_t d = (b ^ static_cast<uint32_t>(y) ^ c) * 129;
    return LocalRandom::RangeOf((d + 0x054343AC) ^ ((d << 11) + 0x6097E800), min, max);
}

int GetProbabilityIndex(std::span<const int> weights, int randomValue, int defaultIndex) {
    for (size_t i = 0; i < weights.size(); i++) {
        if (randomValue < weights[i]) return static_cast<int>(i);
        randomValue -= weights[i];
    }
    return defaultIndex;
}

}  // namespace vobrk::PluginUtils
