#pragma once
#include <cstdint>
#include <span>

namespace vobrk::PluginUtils {

// What a cell draws for its looks: always the same. max is excluded.
int RandomOfCell(int32_t x, int32_t y, int min, int max);

// The index whose share of the weights `randomValue` falls into; the default beyond their sum.
int GetProbabilityIndex(std::span<const int> weights, int randomValue, int defaultIndex);

}  // namespace vobrk::PluginUtils
