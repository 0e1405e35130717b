#include "engine/ui/Tween.h"

#include <gtest/gtest.h>

#include "engine/world/World.h"

using namespace vobrk;

namespace {

class TweenTest : public testing::Test {
protected:
    void TearDown() override { World::Quit(); }
    TweenPtr To(float& value, float end, float seconds) {
        TweenPtr tween = Tween::To<float>(
            nullptr, [&] { return value; }, [&](float now) { value = now; }, end, seconds);
        tween->SetEase(Ease::Linear);
        return tween;
    }
    void Pass(double seconds) {
        for (int i = 0; i < 10; i++) World::Frame(seconds / 10);
    }
};

TEST_F(TweenTest, SequencesPlayOneAfterAnotherAndTogether) {
    float a = 0, b = 0;
    std::string seen;
    TweenPtr sequence = Tween::Sequence(nullptr);
    sequence->Append(To(a, 10, 1))
        ->AppendCallback([&] { seen += "half "; })
        ->Append(To(a, 0, 1))
        ->Insert(0, To(b, 2, 2));
    sequence->OnComplete([&] { seen += "end"; });
    Pass(0.5);
    EXPECT_NEAR(a, 5, 0.01);
    EXPECT_NEAR(b, 0.5, 0.01);
    EXPECT_EQ(seen, "");
    Pass(1);
    EXPECT_NEAR(a, 5, 0.01);
    EXPECT_EQ(seen, "half ");
    Pass(0.6);
    EXPECT_EQ(a, 0);
    EXPECT_EQ(seen, "half end");
    EXPECT_TRUE(sequence->IsDead());
}

TEST_F(TweenTest, CanBePlayedAgainCompletedAndKilled) {
    float a = 1;
    int completed = 0;
    TweenPtr tween = To(a, 3, 1);
    tween->SetRelative(true)->SetAutoKill(false)->SetDelay(0.5f)->OnComplete([&] { completed++; });
    Pass(0.4);
    EXPECT_EQ(a, 1);
    Pass(1.2);
    EXPECT_EQ(a, 4);
    EXPECT_FALSE(tween->IsPlaying());
    tween->Rewind();
    EXPECT_EQ(a, 1);
    tween->Play();
    tween->Complete();
    EXPECT_EQ(a, 4);
    EXPECT_EQ(completed, 2);
    tween->Kill();
    Pass(1);
    EXPECT_EQ(completed, 2);
}

TEST_F(TweenTest, LoopsAndEndsWithItsOwner) {
    SceneObject* owner = World::Create("owner");
    float value = 0;
    int rounds = 0;
    TweenPtr tween = Tween::Share(owner, 0.5f, [&](float share) { value = share; });
    tween->SetEase(Ease::Linear)->SetLoops(-1);
    Pass(0.7);
    EXPECT_NEAR(value, 0.4, 0.01);
    World::DestroyNow(owner);
    Pass(0.2);
    EXPECT_NEAR(value, 0.4, 0.01);
    To(value, 1, 0)->SetLoops(3)->OnComplete([&] { rounds++; });
    Pass(0.1);
    EXPECT_EQ(rounds, 1);
}

TEST_F(TweenTest, EveryEaseBeginsAtZeroAndEndsAtOne) {
    for (int ease = 0; ease <= static_cast<int>(Ease::OutBounce); ease++) {
        EXPECT_NEAR(Eased(static_cast<Ease>(ease), 0), 0, 0.002) << ease;
        EXPECT_NEAR(Eased(static_cast<Ease>(ease), 1), 1, 0.002) << ease;
    }
}

}  // namespace
