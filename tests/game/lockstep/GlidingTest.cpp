#include "game/lockstep/LvTransform2D.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

class Runner : public LockvaneBehaviour {
    void OnSyncedUpdate() override {
        lvTransform2D()->SetPosition(lvTransform2D()->position() + LvVector2(FP::EN1, 0));
    }
};
const Kinds<Component>::Of<Runner> registered;

using GlidingTest = LocalLockstep;

// That must be true for any number of frames per tick, since ticks rarely begin with a frame.
TEST_F(GlidingTest, TakesEqualStepsFromTickToTick) {
    SceneObject* runner = World::Create("runner");
    auto* place = runner->AddComponent<LvTransform2D>();
    runner->AddComponent<Runner>();
    place->Glide();
    StartScene();
    Play(10);
    for (const float perTick : {1.5f, 3.0f, 7.2f}) {
        const double seconds = LockvaneManager::DeltaTime().AsFloat() / perTick;
        for (int frame = 0; frame < 60; frame++) {
            const float before = runner->Position().x;
            World::Frame(seconds);
            if (frame >= 30)
                EXPECT_NEAR(runner->Position().x - before, 0.1f / perTick, 0.1f / perTick * 0.05f);
        }
    }
}

}  // namespace
