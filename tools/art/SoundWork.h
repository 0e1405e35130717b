#pragma once
#include <cstdint>
#include <vector>

namespace vobrk {

// Sounds of packages are recorded at different volumes. Returns how loud this one must be played, so that its
// loudest moment is as loud as that of all other sounds. For music its average counts.
float EvenVolume(const std::vector<int16_t>& samples, bool isMusic);

}  // namespace vobrk
