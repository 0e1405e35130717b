#include "engine/base/LocalRandom.h"

#include <random>

namespace vobrk {

namespace {
std::mt19937& Source() {
    static std::mt19937 source{std::random_device()()};
    return source;
}
}  // namespace

void LocalRandom::Seed(uint32_t seed) { Source().seed(seed); }

int LocalRandom::Range(int min, int max) {
    if (min >= max) return min;
    return std::uniform_int_distribution(min, max - 1)(Source());
}

int LocalRandom::RangeOf(uint32_t seed, int min, int max) {
    std::minstd_rand source{seed};
    source();  // the first one hardly differs between neighbouring seeds
    return min >= max ? min : std::uniform_int_distribution(min, max - 1)(source);
}

float LocalRandom::Range(float min, float max) {
    return min + (max - min) * std::uniform_real_distribution<float>()(Source());
}

}  // namespace vobrk
