#include "game/battle/control/SpeedCalculater.h"

#include <gtest/gtest.h>

#include "engine/base/StreamBuffer.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/Wire.h"

using namespace vobrk;

namespace {

struct Speeds : SpeedCalculater {
    FP now = 10;
    FP time() const override { return now; }
    double VelocityIn(FP seconds) {
        now += seconds;
        return Update().x.AsDouble();
    }
    int Bytes() const {
        StreamBuffer buffer;
        Serialize(buffer);
        return buffer.Length();
    }
};

TEST(SpeedCalculaterTest, SpeedsAreFullForATickAndFadeEvenly) {
    const FP tick = LockvaneManager::DeltaTime();
    Speeds speeds;
    speeds.AddSpeed({3, 0}, FP::Half);
    speeds.AddSpeed({3, 0}, FP::Half);  // the same speed in the same tick makes one entry
    speeds.AddSpeed({1, 0}, 0, 1);
    EXPECT_EQ(speeds.Bytes(), 8 + 2 * 36);
    EXPECT_NEAR(speeds.VelocityIn(0), 7, 1e-6);
    speeds.RemoveSpeed(0);
    EXPECT_NEAR(speeds.VelocityIn(tick + FP::Quarter), 3, 1e-6);
    EXPECT_NEAR(speeds.VelocityIn(FP::Quarter), 0, 1e-6);
    EXPECT_EQ(speeds.Bytes(), 8 + 36);  // the one for walking stays
}

TEST(SpeedCalculaterTest, TravelToAnotherClock) {
    Speeds sender, receiver;
    sender.AddSpeed({4, 0}, 1);
    receiver.now = 5;
    receiver.AddSpeed({0, 9}, 1);
    StreamBuffer bytes;
    sender.SerializeForPrediction(bytes);

    StreamBuffer cut({bytes.GetBuffer().begin(), bytes.GetBuffer().begin() + 30});
    EXPECT_ANY_THROW(receiver.DeserializeForPrediction(cut));
    EXPECT_EQ(receiver.Update(), LvVector2(0, 9));

    bytes.SetPosition(0);
    receiver.DeserializeForPrediction(bytes);
    EXPECT_EQ(receiver.Update(), LvVector2(4, 0));
    EXPECT_EQ(receiver.VelocityIn(FP::Half), sender.VelocityIn(FP::Half));
}

}  // namespace
