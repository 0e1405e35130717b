#include "game/level/triggers/GateActions.h"

#include <gmock/gmock.h>

#include "engine/world/SerializeData.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;

namespace {

struct GateActionsTest : LevelTest {
    ~GateActionsTest() override {
        for (auto name : {EventName::GameEvent::OnShowBanner, EventName::GameEvent::OnSurviveCount})
            EventDispatcher::Instance().ClearListener(name);
    }
    template <class Kind = BaseTrigger>
    BaseTrigger* AddType(const std::string& name, TriggerType type, const std::string& data = "",
                         const std::string& fields = "") {
        AddTemplate(name, Text(R"({{"layer": 24, "parts": ["BuilderCreateSerializeData", "LvTransform2D",
            "FastPhysicsItem", ["{0}", {{"triggerType": {1}{2}}}]], "data": [{3}]}})",
                               TypeName<Kind>(), static_cast<int>(type), fields, data));
        SceneObject* made = nullptr;
        InTick([&] {
            made = GameResourceManager::LoadSyncAndSyncInstantiate("^^" + name + ".prefab", {5, 0}, 0);
            made->name = name;
        });
        Play(1);
        return made->GetComponent<BaseTrigger>();
    }
    static bool HasGate() { return TriggerManager::instance()->isCreatedWarpGate; }
};

TEST_F(GateActionsTest, TheLastCrystalOpensTheGate) {
    std::vector<BaseTrigger*> crystals;
    for (std::string name : {"A", "B", "C"}) crystals.push_back(AddType(name, TriggerType::CreateWarpGate));
    for (BaseTrigger* crystal : crystals) {
        EXPECT_FALSE(HasGate());
        Use(crystal);
        Play(1);
    }
    EXPECT_TRUE(HasGate());
}

TEST_F(GateActionsTest, APuzzleIsSolvedWhenEverySwitchStandsRight) {
    SceneObject* scene = World::Create("SceneSerializeData");
    scene->AddComponent<SceneSerializeData>()->SetValue("RewardTime", "60000");
    const std::string again = R"(, "once": false)";
    auto* on = AddType<SwitchTrigger>("On", TriggerType::SpecialCreateWarpGate, R"(["IntKey", "1"])", again);
    auto* off =
        AddType<SwitchTrigger>("Off", TriggerType::SpecialCreateWarpGate, R"(["IntKey", "0"])", again);
    auto use = [&](BaseTrigger* toggle) {
        Use(toggle);
        PlayFor(1);
    };
    use(off);
    use(on);
    EXPECT_FALSE(HasGate());
    use(off);
    EXPECT_TRUE(HasGate());
}

TEST_F(GateActionsTest, PlayersWhoHoldOutMayLeave) {
    std::vector<std::string> banners;
    EventDispatcher::Instance().AddListener(
        EventName::GameEvent::OnShowBanner,
        Listener<int, std::string, std::string>(
            [&](int, std::string text, std::string) { banners.push_back(text); }));
    Use(AddType("Siege", TriggerType::Survive, R"(["LastTimeKey", "2000"])"));
    PlayFor(1);
    EXPECT_FALSE(HasGate());
    PlayFor(2);
    EXPECT_TRUE(HasGate());
    EXPECT_THAT(banners, testing::ElementsAre("Warning", "Victory"));
    EXPECT_TRUE(TriggerManager::GetAction<SurviveAction>().isSurvive);
}

}  // namespace
