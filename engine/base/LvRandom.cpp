#include "engine/base/LvRandom.h"

#include <algorithm>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/LvVector2.h"

namespace vobrk {

namespace {

constexpr int streamCount = static_cast<int>(RandomSeedType::RandomTile) + 1;
Kept<std::vector<LvRandom>> streams{Lifetime::Process};

}  // namespace

void LvRandom::Init(int32_t seed) { streams->assign(streamCount, LvRandom(seed)); }

LvRandom& LvRandom::Stream(RandomSeedType type) { return streams->at(static_cast<size_t>(type)); }

FP LvRandom::Range(float min, float max) { return Draw(RandomSeedType::Normal).Next(min, max); }

FP LvRandom::value() { return Draw(RandomSeedType::Normal).NextFP(); }

LvVector LvRandom::insideUnitSphere() {
    const FP x = value();
    const FP y = value();
    const FP z = value();
    return {x, y, z};
}

int32_t LvRandom::Next(int32_t min, int32_t max) {
    if (min > max) std::swap(min, max);
    const uint32_t draw = static_cast<uint32_t>(Next());
    const uint32_t span = static_cast<uint32_t>(max) - static_cast<uint32_t>(min);
    return static_cast<int32_t>(static_cast<uint32_t>(min) + (span == 0 ? draw : draw % span));
}

FP LvRandom::NextFP() { return FP(Next()) / INT32_MAX; }

FP LvRandom::Next(float min, float max) {
    const auto [low, high] =
        std::minmax({static_cast<int32_t>(min * 1000), static_cast<int32_t>(max * 1000)});
    return FP::Floor(NextFP() * (int64_t{high} - low + 1) + low) / 1000;
}

}  // namespace vobrk
