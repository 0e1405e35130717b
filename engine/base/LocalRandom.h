#pragma once
#include <cstdint>

namespace vobrk {

// Random draws that only this client sees: how things look, picks whose result is sent
// on. What all clients must draw alike comes from the simulation's own streams.
class LocalRandom {
public:
    static void Seed(uint32_t seed);
    static int Range(int min, int max);  // max excluded; min if both are equal
    static float Range(float min, float max);
    static int RangeOf(uint32_t seed, int min, int max);  // always the same number; other draws don't change
};

}  // namespace vobrk
