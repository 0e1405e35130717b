#include <gmock/gmock.h>

#include "game/battle/Notices.h"
#include "game/config/GameType.h"
#include "game/config/tables/Modes.h"
#include "game/level/modes/SkyBattleScore.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct ActionsTest : LevelTest {
    SceneObject* AddGroup(const std::string& kids) {
        AddTemplate("Group", R"({"kids": [)" + kids + "]}");
        SceneObject* made = nullptr;
        InTick([&] { made = GameResourceManager::LoadSyncAndSyncInstantiate("^^Group.prefab", {}, 0); });
        Play(1);
        return made;
    }
    int Place() const { return FP::Round(hero->lvTransform2D()->position().x).AsInt(); }
};

TEST_F(ActionsTest, PortalsLeadBackOnlyAfterTheHeroHasWalkedOff) {
    constexpr const char* portal = R"({"n": "{0}", "at": [{1}, 0], "layer": 24, "parts": [
        "BuilderCreateSerializeData", "LvTransform2D", "FastPhysicsItem",
        ["BaseTrigger", {"triggerType": 17, "triggerWay": 1}]], "data": [["AnotherPortal", {"o": "{2}"}]]})";
    auto kid = [&](const char* name, const char* place, const char* other) {
        std::string text = portal;
        for (auto& [mark, value] : {std::pair{"{0}", name}, {"{1}", place}, {"{2}", other}}) {
            text.replace(text.find(mark), 3, value);
        }
        return text;
    };
    SceneObject* group = AddGroup(kid("Near", "5000", "Far") + "," + kid("Far", "15000", "Near"));
    Go({5, 0});
    EXPECT_EQ(Place(), 15);
    PlayFor(3);
    EXPECT_EQ(Place(), 15);  // the hero isn't sent back while standing there
    Go({18, 0});
    Go({15, 0});
    EXPECT_EQ(Place(), 5);

    InTick([&] { group->Find("Far")->GetComponent<BaseTrigger>()->Destroy(); });
    PlayFor(2);
    Go({0, 0});
    Go({5, 0});
    EXPECT_EQ(Place(), 5);  // its partner is gone
}

TEST_F(ActionsTest, ASkyBattleGivesEachPlayerAChestOfItsStage) {
    LoadRows<AffixationConfig>({{{"ID", "SkyBattle"}, {"BoxID", "Wood;Iron;Gold"}}});
    SceneObject* group = AddGroup(R"(
        {"n": "Guard", "layer": 24, "parts": ["LvTransform2D", "FastPhysicsItem", ["BaseTrigger", {"triggerType": 14}]]},
        {"n": "Chest", "off": true, "at": [5000, 0], "layer": 24, "parts": ["BuilderCreateSerializeData",
            "LvTransform2D", "FastPhysicsItem", ["BaseTrigger", {"triggerType": 14}]],
         "data": [["TreasureConfig", "None"]]},
        {"n": "Boxes", "parts": ["BuilderCreateSerializeData", "LvTransform2D", ["BaseTrigger", {"triggerType": 24}]],
         "data": [["CheckDestoryObjKey", {"os": ["Guard"]}], ["CreateObjArray", {"os": ["Chest"]}]]})");
    World::Create("Score")->AddComponent<SkyBattleScore>()->curBoxIndex = 2;
    EXPECT_FALSE(World::Find("Chest(Clone)"));
    InTick([&] { group->Find("Guard")->GetComponent<BaseTrigger>()->Destroy(); });
    PlayFor(1);
    SceneObject* chest = World::Find("Chest(Clone)");
    ASSERT_TRUE(chest);
    auto* trigger = chest->GetComponent<BaseTrigger>();
    EXPECT_EQ(trigger->FindValue("TreasureConfig"), "Gold");
    EXPECT_EQ(trigger->canSeePlayerIndex, hero->index);
    EXPECT_TRUE(Use(trigger));
    EXPECT_FALSE(World::Find("Chest"));
    EXPECT_FALSE(World::Find("Boxes"));
}

TEST_F(ActionsTest, OnlyAnEchoDreamEndsWithItsPanel) {
    std::vector<std::string> told;
    Notices::screen->openPanel = [&](const std::string& name, const std::string& data) {
        told.push_back(name + " " + data);
    };
    SceneObject* group = AddGroup(R"({"n": "Exit", "layer": 24, "parts": ["LvTransform2D", "FastPhysicsItem",
        ["BaseTrigger", {"triggerType": 31}]]})");
    auto* exit = group->Find("Exit")->GetComponent<BaseTrigger>();
    Use(exit);
    EXPECT_THAT(told, testing::IsEmpty());
    RoomCustomDataManager::Instance()->gameType = GameType::EchoDream;
    InTick([] { TriggerManager::CreateWarpGate({10, 0}, true); });
    PlayFor(2);
    Go({10, 0});
    PlayFor(1);  // the hero doesn't go again while standing there
    EXPECT_THAT(told, ElementsAre("EchoDreamCountNotification true"));
    Notices::screen->openPanel = nullptr;
}

}  // namespace
