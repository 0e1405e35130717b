#include "tools/art/SoundWork.h"

#include <algorithm>
#include <cmath>

#include "engine/view/AudioClip.h"

namespace vobrk {

float EvenVolume(const std::vector<int16_t>& samples, bool isMusic) {
    constexpr size_t moment = AudioClip::Rate * 2 * 4 / 10;      // the ear adds up sounds over this time
    constexpr double effect = 1300, music = 1400, peak = 20000;  // dozens of effects fit in together
    double loudest = 0, all = 0, highest = 1;
    for (size_t begin = 0; begin < samples.size(); begin += moment / 4) {
        double energy = 0;
        for (size_t i = begin; i < std::min(begin + moment, samples.size()); i++) {
            const double sample = samples[i];
            energy += sample * sample;
            highest = std::max(highest, std::abs(sample));
        }
        loudest = std::max(loudest, energy);
        all += energy / 4;
    }
    const double heard = std::sqrt(isMusic ? all / static_cast<double>(samples.size()) : loudest / moment);
    if (!(heard > 0)) return 1;
    return static_cast<float>(std::min((isMusic ? music : effect) / heard, peak / highest));
}

}  // namespace vobrk
