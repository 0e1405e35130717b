#include "game/abilities/bullets/MoveHelper.h"

#include "engine/world/Template.h"
#include "game/lockstep/FastPhysicsTrigger.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/SyncTimer.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

// A bullet that only flies.
class Flyer : public LockvaneBehaviour {
public:
    std::function<void(MoveHelper& helper)> begin;
    std::unique_ptr<MoveHelper> helper;
    std::vector<LvVector2> way;
    std::vector<LvVector2> hits;  // its place when a hit was reported
    int end = -1;                 // the tick of its life in which it was destroyed

    void OnSyncedStart() override {
        auto any = [](LvCollider2D&) { return true; };
        helper = std::make_unique<MoveHelper>(
            *lvTransform2D(), *GetComponent<FastPhysicsTrigger>(), any, any, [this] { return end >= 0; },
            [] { return 1; }, [this](bool) { end = int(way.size()); });
        helper->isCollideStaticObj = true;
        helper->onHitStaticObjAction = [this](auto&) { hits.push_back(lvTransform2D()->position()); };
        helper->SetLiveTime(4);
        begin(*helper);
    }
    void OnSyncedUpdate() override {
        if (end >= 0) return;
        helper->Update();
        way.push_back(lvTransform2D()->position());
    }
};
const Kinds<Component>::Of<Flyer> registered;

class MoveHelperTest : public LocalLockstep {
protected:
    Flyer& Fly(std::function<void(MoveHelper&)> begin) {
        auto source = std::make_shared<Template>(
            "bullet",
            R"({"parts": ["LvTransform2D", ["FastPhysicsTrigger", {"size": [300, 300]}], "Flyer"]})");
        flyer = World::Instantiate(source)->GetComponent<Flyer>();
        flyer->begin = std::move(begin);
        StartScene();
        return *flyer;
    }
    // Four walls, each 1 thick, whose inner sides lie 3 units from the middle.
    static void MakeRoom() {
        for (const char* place : {"[3500, 0]", "[-3500, 0]", "[0, 3500]", "[0, -3500]"}) {
            World::Instantiate(std::make_shared<Template>("wall", std::string(R"({"at": )") + place +
                                                                      R"(, "parts": ["LvTransform2D",
                    ["LvBoxCollider2D", {"size": )" + (place[1] == '0' ? "[8000, 1000]" : "[1000, 8000]") +
                                                                      "}]]}"));
        }
    }
    static FP FromMiddle(LvVector2 place) { return FP::Max(FP::Abs(place.x), FP::Abs(place.y)); }

    Flyer* flyer = nullptr;
};

TEST_F(MoveHelperTest, ReportsTheWallWhenTheBulletIsThere) {
    const std::vector<MoveHelper::Params> ways = {
        {5000, 0, 0, 0},                                   // straight
        {5000, 0, 400, 0},                                 // the same, since there is no acceleration
        {2000, 4000, 400, 0},                              // gets faster, and hits while it does
        {1000, 4000, 200, 0},                              // hits after that
        {2000, -4000, 3000, 0},                            // stops and comes back, past its start
        {1000, -4000, 700, 0},                             // the same, and hits at full speed
        {0, 3000, 2000, 0},                                // begins at rest
        {9000, 0, 0, 900},                                 // in a circle
        {9000, 0, 400, 900},      {3000, 5000, 900, 450},  // in a circle, getting faster
        {2000, -4000, 3000, 300},
    };
    for (const auto& params : ways) {
        SCOPED_TRACE(testing::PrintToString(params));
        MakeRoom();
        Flyer& bullet = Fly([&](MoveHelper& helper) { helper.SetBaseMove(params, 0, 0, false, false); });
        Play(160);
        ASSERT_EQ(bullet.hits.size(), 1);
        // The answer takes a tick, and so does the timer.
        size_t inside = 0;
        while (FromMiddle(bullet.way.at(inside)) < 3) inside++;
        const auto told =
            std::find(bullet.way.begin(), bullet.way.end(), bullet.hits[0]) - bullet.way.begin();
        EXPECT_GE(told, inside);
        EXPECT_LE(told, inside + 3);
        World::Quit();
        ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
        neighbours->runSave = &runSave;
    }
}

TEST_F(MoveHelperTest, AnArcEndsTowardsItsPointAndANewSegmentForgetsOldWalls) {
    MakeRoom();
    const LvVector2 target(-1, 2);
    Flyer& bullet = Fly([&](MoveHelper& helper) {
        helper.SetBaseMove({20000, 0, 0, 0}, 0, 0, false, false);  // replaced before its answer comes
        helper.SetArcTurnToPointMove({2000, 0, 0, 0}, 0, 0, 180, 3, target);
    });
    Play(160);
    FP nearest = 100;
    for (LvVector2 place : bullet.way) nearest = FP::Min(nearest, LvVector2::Distance(place, target));
    EXPECT_LT(nearest, FP::EN1);
    ASSERT_EQ(bullet.hits.size(), 1);
    EXPECT_GE(FromMiddle(bullet.hits[0]), 3);
}

TEST_F(MoveHelperTest, AWallAlsoStopsABulletThatTurnsThere) {
    MakeRoom();
    Flyer& bullet = Fly([&](MoveHelper& helper) {
        helper.SetBaseMove({20000, 0, 0, 0}, 0, 0, false, false);
        auto turn = [this](int32_t) {
            flyer->helper->SetVariableSpeedLinearMove({20000, 0, 0, 0}, 0, false);
        };
        const FP reached = FP(3) / 20;
        LockvaneManager::Timer().SetTimer(turn, reached + LockvaneManager::DeltaTime() * FP::Half);
    });
    Play(40);
    EXPECT_EQ(bullet.hits.size(), 1);
    for (LvVector2 place : bullet.way) EXPECT_LT(FromMiddle(place), FP(7) / 2);
}

}  // namespace
