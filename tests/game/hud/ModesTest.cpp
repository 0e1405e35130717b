#include "engine/world/World.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/EventName.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

struct DamageTestTest : AccountFixture {
    // Hits for 100 twice a second.
    void HitFor(double seconds) {
        PropertyHolder* nobody = nullptr;
        for (double passed = 0; passed < seconds; passed += 0.5) {
            EventDispatcher::Instance().Dispatcher(EventName::GameEvent::OnPlayerHurtEnemy, nobody, nobody, 100);
            hand.Wait(0.5);
        }
    }
    static std::string TextOf(const SceneObject& object) { return object.GetComponent<Widget>()->text; }
};

TEST_F(DamageTestTest, CountsFromTheFirstHitAndKeepsTheLastThreeResults) {
    SceneObject* piece = World::Instantiate("^^UIGameDamageTest.prefab", Canvas::Master().Owner());
    auto find = [&](const std::string& name) { return piece->Find("Plate/" + name); };
    hand.Wait(0.1);
    HitFor(1);
    EXPECT_EQ(TextOf(*find("damageTxt")), "0");  // not asked for
    for (int test = 1; test <= 4; test++) {
        hand.Press(*find("resetBtn")->GetComponent<Widget>());
        hand.Wait(2);  // the time waits for the first hit
        if (test == 4) HitFor(0.5), hand.Wait(5);
        HitFor(test < 4 ? 5.6 : 0);
        EXPECT_TRUE(find("resetBtn")->IsActive());
    }
    EXPECT_EQ(TextOf(*find("RecordItem1/damageTxt")), "1000");
    EXPECT_EQ(TextOf(*find("RecordItem1/secondArrtTxt")), "200");
    EXPECT_EQ(TextOf(*find("RecordItem3/damageTxt")), "100");
    EXPECT_EQ(TextOf(*find("RecordItem3/secondArrtTxt")), "20");
}

}  // namespace
