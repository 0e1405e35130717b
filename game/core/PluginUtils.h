#pragma once
#include <cstdint>
#include <span>

namespace vobrk::PluginUtils {

// Seeds the local random source from a cell, so that what is drawn for the cell next is always the same.
void SetOrvelRandomSeed(int32_t x, int32_t y);

// The index whose share of the weights `randomValue` falls into; the default beyond their sum.
int GetProbabilityIndex(std::span<const int> weights, int randomValue, int defaultIndex);

}  // namespace vobrk::PluginUtils
