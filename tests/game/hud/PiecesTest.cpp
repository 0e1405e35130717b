#include <gtest/gtest.h>

#include "game/hud/main/MiniMap.h"
#include "game/hud/player/CardEnergyMeter.h"

using namespace vobrk;

namespace {

TEST(MiniMapTest, FollowsThePlayerAsFarAsThePictureGoes) {
    const Vector2 picture{300, 200}, window{100, 50};
    EXPECT_EQ(MiniMap::Scroll({150, 100}, picture, window), Vector2(-100, -75));
    EXPECT_EQ(MiniMap::Scroll({10, 10}, picture, window), Vector2(0, 0));
    EXPECT_EQ(MiniMap::Scroll({290, 190}, picture, window), Vector2(-200, -150));
    EXPECT_EQ(MiniMap::Scroll({70, 20}, {80, 30}, window), Vector2(0, 0));  // all of it is seen
}

TEST(MiniMapTest, KeepsWhatLiesFurtherOffAtItsEdge) {
    const Vector2 window{100, 50};
    EXPECT_EQ(MiniMap::AtEdge({50, 25}, {250, 25}, window), Vector2(100, 25));
    EXPECT_EQ(MiniMap::AtEdge({50, 25}, {100, 125}, window), Vector2(62.5f, 50));
}

TEST(CardEnergyMeterTest, EachStepIsEnoughForACard) {
    struct {
        int energy, cards, ready, have, need;
        bool isFull;
    } cases[] = {{0, 0, 0, 0, 100, false},    {99, 0, 0, 99, 100, false},  {100, 0, 1, 0, 100, false},
                 {250, 1, 1, 50, 150, false}, {250, 2, 0, 50, 150, false}, {400, 1, 2, 50, 0, true},
                 {150, 15, -14, 50, 0, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.energy);
        const auto reading = CardEnergyMeter::Read(one.energy, one.cards, {100, 100, 150});
        EXPECT_EQ(reading.ready, one.ready);
        EXPECT_EQ(reading.have, one.have);
        EXPECT_EQ(reading.need, one.need);
        EXPECT_EQ(reading.isFull, one.isFull);
    }
    EXPECT_TRUE(CardEnergyMeter::Read(50, 0, {}).isFull);
}

}  // namespace
