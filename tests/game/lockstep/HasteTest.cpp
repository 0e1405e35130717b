#include "game/lockstep/Haste.h"

#include <gtest/gtest.h>

using namespace vobrk;

namespace {

constexpr int tickLength = 50, window = 150, frame = 10;

// A line that brings each tick after `way` ms, and every hundredth one after `slowest`.
struct Line {
    Haste& haste;
    int tick = 0, waitedFor = 0;

    void Play(int ticks, int way, int slowest) {
        int now = tick * tickLength;
        for (const int end = tick + ticks; tick < end; now += frame) {
            const int age = now - tick * tickLength;
            if (age < (tick % 100 == 99 ? slowest : way)) {
                haste.OnMissing(tick, age);
                waitedFor += age >= window - haste.Now();
            } else {
                tick++;
                haste.OnTick(window);
            }
        }
    }
};

}  // namespace

TEST(HasteTest, PlaysTicksAsSoonAsTheSlowestOnesCome) {
    Haste haste;
    Line line{haste};
    line.Play(200, 30, 30);
    EXPECT_NEAR(haste.Now(), window - 30, 30);

    line.Play(200, 30, 90);
    EXPECT_NEAR(haste.Now(), window - 90, 30);
    line.waitedFor = 0;
    line.Play(5000, 30, 90);
    EXPECT_EQ(line.waitedFor, 0);

    line.Play(100, 180, 180);  // a bad line waits longer than the window, and then no more
    line.waitedFor = 0;
    line.Play(1000, 180, 180);
    EXPECT_EQ(line.waitedFor, 0);
    EXPECT_LT(haste.Now(), 0);

    line.Play(3000, 30, 30);  // it has got better for long enough
    EXPECT_NEAR(haste.Now(), window - 30, 30);
}

TEST(HasteTest, StaysAsItIsWhenTheLineIsGoneForAMoment) {
    Haste haste;
    Line line{haste};
    line.Play(200, 30, 30);
    const int before = haste.Now();
    line.Play(1, 1000, 1000);
    line.Play(200, 30, 30);
    EXPECT_EQ(haste.Now(), before);
}
