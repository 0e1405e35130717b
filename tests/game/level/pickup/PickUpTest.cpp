#include <gmock/gmock.h>

#include "game/battle/entity/BaseStateManager.h"
#include "game/level/pickup/BasePickUpController.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct PickUpTest : LevelTest {
    PickUpTest() { hand = hero->GetComponent<BasePickUpController>(); }
    bool PickUp() {
        bool isTaken = false;
        InTick([&] { isTaken = hand->PickUp(); });
        return isTaken;
    }
    BasePickUpController* hand;
};

TEST_F(PickUpTest, UsesTheNearestThingInReach) {
    std::vector<bool> marks;
    Add("Far", "", {FP(3) / 2, 0});
    Add("Near", "", {1, 0})->onPlayerCanTriggerChange = [&](bool isIt) { marks.push_back(isIt); };
    Go({0, 0});
    EXPECT_TRUE(PickUp());
    EXPECT_THAT(TakeNotes(), ElementsAre("Near 1"));
    Go({9, 0});
    EXPECT_FALSE(PickUp());
    EXPECT_THAT(TakeNotes(), IsEmpty());
    EXPECT_THAT(marks, ElementsAre(true, false));
}

TEST_F(PickUpTest, RevivesADeadFriendWhoIsNear) {
    AddTemplate("Friend", R"({"layer": 8, "parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D",
        "FastPhysicsItem", "BaseStateManager", "CharacterHealth", "PropertyHolder"],
        "data": [["PropertyConfig", "Hero"]]})");
    PropertyHolder* mate = nullptr;
    InTick([&] {
        mate = GameResourceManager::LoadSyncAndSyncInstantiate("^^Friend.prefab", {FP::Half, 0}, 0)
                   ->GetComponent<PropertyHolder>();
        mate->customIndex = 2;
    });
    PlayFor(1);
    InTick([&] { mate->DestroyProperty(true, false); });
    PlayFor(1);
    ASSERT_TRUE(mate->isDead());

    ASSERT_TRUE(PickUp());
    EXPECT_TRUE(mate->isBeingSaved);
    PlayFor(1);
    Go({3, 0});  // too far away
    EXPECT_FALSE(mate->isBeingSaved);
    PlayFor(1);
    EXPECT_TRUE(mate->isDead());

    Go({0, 0});
    ASSERT_TRUE(PickUp());
    PlayFor(2);
    EXPECT_FALSE(mate->isDead());
    EXPECT_FALSE(mate->isBeingSaved);
}

}  // namespace
