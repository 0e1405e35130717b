#include "tools/art/SoundWork.h"

#include <gtest/gtest.h>

namespace vobrk {
namespace {

std::vector<int16_t> Sound(size_t samples, int16_t loudness) {
    return std::vector<int16_t>(samples, loudness);
}

TEST(EvenVolume, BringsLoudAndSoftToTheSame) {
    constexpr size_t second = 88200;
    const float whole = 4000 * EvenVolume(Sound(second, 4000), false);
    EXPECT_NEAR(800 * EvenVolume(Sound(second, 800), false), whole, 1);
    auto withPause = Sound(second, 4000);
    withPause.resize(3 * second);
    EXPECT_NEAR(4000 * EvenVolume(withPause, false), whole, 1) << "its loudest moment counts";
    EXPECT_GT(4000 * EvenVolume(withPause, true), 4000 * EvenVolume(Sound(second, 4000), true))
        << "for music the whole counts";
    EXPECT_GT(4000 * EvenVolume(Sound(second / 10, 4000), false), whole) << "what is short seems softer";
    EXPECT_LT(30000 * EvenVolume(Sound(10, 30000), false), 25000) << "but must not crackle";
    EXPECT_EQ(EvenVolume(Sound(second, 0), false), 1);
    EXPECT_EQ(EvenVolume({}, true), 1);
}

}  // namespace
}  // namespace vobrk
