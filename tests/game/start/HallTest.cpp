#include "game/core/SceneName.h"
#include "game/hud/guide/GuideNotification.h"
#include "tests/game/start/PlayedRun.h"

using namespace vobrk;

namespace {

// The legend that new accounts begin with, without the way there.
struct HallTest : PlayedRun {
    void Begin() { PlayedRun::Begin({.room = "BeginnerGuideStage1", .hero = "BloodMage", .isAuto = true}); }

    // The hero fights by itself, but somebody has to lead it to what lies there.
    bool Visit(const char* thing) {
        const SceneObject* found = World::Find(thing);
        if (found) PutHero(found->GetComponent<LvTransform2D>()->position());
        return found;
    }
    static bool IsInTown() { return SceneLoader::IsLoading() || SceneName::IsLobby(); }
};

TEST_F(HallTest, IsALegendThatEndsInTheTown) {
    Begin();
    std::vector<std::string> seen;
    double seconds = 0;
    for (; seconds < 200 && !IsInTown(); seconds++) {
        hand.Wait(1);
        if (IsInTown()) break;
        if (int(seconds) % 3 == 0) hand.Look("hall-" + std::to_string(int(seconds)));
        ASSERT_FALSE(Hero().isDead());
        for (const char* text : {"走上长毯", "它们来了，开火！", "红条是生命。", "去看看金色宝箱",
                                 "新的力量！技能之力在涌动", "打开背包看看", "VS", "太多了！",
                                 "大地沉入海底，幸存者乘方舟升上天空", "新的猎魔士，出发吧!"}) {
            if (IsShown(text) && std::ranges::count(seen, text) == 0) seen.push_back(text);
        }
        if (int(seconds) % 4 == 3) hand.PressAt({640, 300});
        if (seconds > 5) Visit("ActiveTrigger_2") || Visit("Heart") || Visit("Box") || Visit("Bag");
    }
    EXPECT_THAT(seen, testing::SizeIs(10));
    EXPECT_LT(seconds, 200);
}

TEST_F(HallTest, CanBeLeftAtOnce) {
    Begin();
    Press("跳过");
    EXPECT_TRUE(Comes(&IsInTown, 5));
}

}  // namespace
