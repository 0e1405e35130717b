#pragma once
#include <cstdint>
#include <random>

#include "engine/base/InTick.h"

namespace vobrk {

class FP;
struct LvVector;

// Each purpose draws from its own stream, so that another draw for one of them doesn't change the others.
enum class RandomSeedType {
    Normal,
    TreasureFall,
    Treasure,
    GoldFall,
    GoldFallNum,
    MaterialFall,
    MaterialNum,
    Skill,
    BottleRandomCard,
    RandomTile,
};

// The only randomness of the simulation: all clients draw alike as long as they draw in the same order. So no
// draw on a worker or for the view, and never two in one expression, whose order is the compiler's choice.
class LvRandom {
public:
    // Starts all streams of a lockstep scene from this seed.
    static void Init(int32_t seed);

    // max is excluded; bounds the wrong way round are swapped. Equal bounds use up a draw like any others and
    // give min plus the draw itself: more than every weight that callers compare it with.
    static int32_t Range(int32_t min, int32_t max, RandomSeedType type) { return Draw(type).Next(min, max); }
    static int32_t RangeNormal(int32_t min, int32_t max) { return Range(min, max, RandomSeedType::Normal); }
    static FP Range(float min, float max);
    static int32_t CallNext() { return Draw(RandomSeedType::Normal).Next(); }
    static FP value();
    static LvVector insideUnitSphere();  // actually a point in the unit cube

    // Throws before Init.
    static LvRandom& Stream(RandomSeedType type);

    explicit LvRandom(int32_t seed) : generator(static_cast<uint32_t>(seed)) {}
    int32_t Next() { return static_cast<int32_t>(generator() >> 1); }
    int32_t Next(int32_t min, int32_t max);
    FP NextFP();                    // 0 to 1, both included
    FP Next(float min, float max);  // in thousandths, max included

    bool operator==(const LvRandom&) const = default;

private:
    static LvRandom& Draw(RandomSeedType type) {
        InTick::Require("a draw of LvRandom");
        return Stream(type);
    }

    std::mt19937 generator;
};

}  // namespace vobrk
