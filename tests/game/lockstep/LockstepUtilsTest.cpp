#include "game/lockstep/LockstepUtils.h"

#include <gtest/gtest.h>

#include "engine/world/World.h"
#include "game/lockstep/HitDirectionView.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvTransform2D.h"

using namespace vobrk;

namespace {

struct Entity : Component, ITargetHolder {
    bool canBeTarget = true;
    int Index() const override { return 1; }
    int FollowTargetIndex() const override { return 0; }
    bool CanBeTarget() const override { return canBeTarget; }
    LvVector2 Position() const override { return GetComponent<LvTransform2D>()->position(); }
};

class LockstepUtilsTest : public testing::Test {
protected:
    ~LockstepUtilsTest() override { World::Quit(); }

    FastPhysicsItem* Add(int x, int y, bool canBeTarget = true) {
        SceneObject* object = World::Create("target");
        object->AddComponent<LvTransform2D>()->SetPosition({x, y});
        auto* item = object->AddComponent<FastPhysicsItem>();
        auto* entity = object->AddComponent<Entity>();
        entity->canBeTarget = canBeTarget;
        item->customData = entity;
        return item;
    }
    static ITargetHolder* EntityOf(FastPhysicsItem* item) { return item->GetComponent<Entity>(); }
};

}  // namespace

TEST_F(LockstepUtilsTest, FindsTargetsAmongHits) {
    FastPhysicsItem* dead = Add(1, 0, false);
    FastPhysicsItem* far = Add(-9, 0);
    FastPhysicsItem* near = Add(3, 0);
    FastPhysicsItem* asNear = Add(0, 3);
    FastPhysicsItem* thing = Add(2, 0);
    thing->customData = nullptr;
    const std::vector<FastPhysicsItem*> hits{dead, far, near, asNear, thing};

    EXPECT_EQ(Utils::FindMinXHolder(hits), EntityOf(far));
    EXPECT_EQ(Utils::FindNearestHolder(hits, {0, 0}), EntityOf(near));
    EXPECT_EQ(Utils::FindNearestHolder({dead, thing}, {0, 0}), nullptr);

    using Items = std::vector<FastPhysicsItem*>;
    EXPECT_EQ(Utils::FindNearestN(hits, {0, 0}, 4), (Items{dead, thing, near, asNear}));
    EXPECT_EQ(Utils::FindNearestN(hits, {0, 0}, 9, [&](FastPhysicsItem* item) { return item != dead; }),
              (Items{thing, near, asNear, far}));
    auto* part = World::Create("part")->AddComponent<FastPhysicsItem>();
    EXPECT_EQ(Utils::FindNearestN({near, part}, {0, 0}, 1), Items{part});
}

TEST_F(LockstepUtilsTest, TellsFromWhichSideAHitComes) {
    SceneObject* hit = World::Create("hit");
    SceneObject* round = World::Create("round");
    round->localPosition = {1, 1};
    auto* circle = round->AddComponent<LvCircleCollider2D>();
    hit->localPosition = {1, -4};
    EXPECT_NEAR(Utils::CalculateHitPointDirection(hit, circle), -90, 1e-3);

    SceneObject* square = World::Create("square");
    square->localRotation = 10;
    auto* box = square->AddComponent<LvBoxCollider2D>();
    struct {
        Vector2 at;
        float direction;
    } cases[] = {{{2, 0}, 10}, {{2, 2}, 55}, {{0.5f, -1}, -80}, {{-1, 0.5f}, 190}, {{0.5f, 0.5f}, 10}};
    for (auto& one : cases) {
        hit->localPosition = one.at;
        EXPECT_NEAR(Utils::CalculateHitPointDirection(hit, box), one.direction, 1e-3);
    }
    EXPECT_THROW(Utils::CalculateHitPointDirection(hit, nullptr), std::invalid_argument);
}

TEST_F(LockstepUtilsTest, TurnsTicksIntoMillisecondsRoundedUp) {
    EXPECT_EQ(Utils::TicksToMillisecond(0), 0);
    EXPECT_EQ(Utils::TicksToMillisecond(2), 40);  // a tick of 0.02 s is stored a little too small
}
