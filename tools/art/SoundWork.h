#pragma once
#include <cstdint>
#include <vector>

namespace vobrk {

// Packages record as loud as they like. How loud a sound must be played, so that its loudest moment is as
// loud as that of all others; music a bit less, and by all of it.
float EvenVolume(const std::vector<int16_t>& samples, bool isMusic);

}  // namespace vobrk
