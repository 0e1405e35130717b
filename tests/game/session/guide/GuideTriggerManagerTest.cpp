#include "game/battle/entity/PropertyHolder.h"
#include "game/session/guide/GuideTriggerManager.h"

#include "game/battle/Notices.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/session/end/RunReport.h"
#include "tests/game/account/AccountFixture.h"
#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

struct GuideTriggerManagerTest : RunTest {
    static constexpr const char* Lead = R"("BeginnerGuideCustomLockvaneManager", "GuideTriggerManager")";

    GuideTriggerManagerTest() {
        ReplayRecord::ClearRecordFlag();
        LoadRows<PropertyConfig>({{{"ID", "BloodMage"}, {"Strength", "100"}}});
        SaveFiles::SetRoot(folder.path);
        QuillonNetwork::networkingPeer.reset(peer);
        NetSystemManager::Init();
        RunReport::hooks->tellChannel = [this](const std::string& event, const RunReport::Pairs&) {
            counted.push_back(event);
        };
    }
    ~GuideTriggerManagerTest() override {
        RunReport::hooks->tellChannel = nullptr;
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    }
    static void Leave() {
        TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::Portal);
        TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::Portal);
    }

    TestFolder folder;
    SilentPeer* peer = new SilentPeer;
    std::vector<std::string> counted;
};

TEST_F(GuideTriggerManagerTest, TakesThePlayerAlongUntilTheTown) {
    AddStage("prologueMap_1", R"(["NextScene", "prologueMap_2"])", "", Lead);
    AddStage("prologueMap_2", R"(["NextScene", "Lobby"])", "", Lead);
    AddStage("Lobby", "", "", Lead);
    Enter("prologueMap_1");
    InTick([] { Hero().SetMoney(30); });
    InTick(Leave);
    PlayFor(1);
    EXPECT_EQ(SceneName::current(), "prologueMap_1");
    WaitFor("prologueMap_2");
    ASSERT_TRUE(*GuideTriggerManager::PlayerDataDic);
    EXPECT_EQ(Hero().money(), 30);
    EXPECT_EQ(Hero().propertyConfigRow->ID, "BloodMage");

    InTick(Leave);
    WaitFor("Lobby");
    EXPECT_FALSE(*GuideTriggerManager::PlayerDataDic);
    EXPECT_THAT(peer->Sent<C2S_PrologueSuccess>(), SizeIs(1));
    EXPECT_THAT(counted, ElementsAre("43009"));
}

TEST_F(GuideTriggerManagerTest, WaitsWhileTheAppIsAway) {
    AddStage("prologueMap_1", "", "", Lead);
    Enter("prologueMap_1");
    const int ticks = LockvaneManager::Ticks();
    World::Pause(true);
    for (int i = 0; i < 100; i++) World::Frame(FrameTime);
    EXPECT_LE(LockvaneManager::Ticks(), ticks + 1);
    World::Pause(false);
    Play(10);
    EXPECT_LT(LockvaneManager::Ticks(), ticks + 20);
}

TEST_F(GuideTriggerManagerTest, ShowsTheTipsOfATriggerThatIsStillThere) {
    std::vector<std::string> opened;
    Notices::screen->openPanel = [&](const std::string& name, const std::string& data) {
        opened.push_back(name + " " + data);
    };
    AddStage("prologueMap_1", "", R"(,
        {"n": "Tip", "parts": ["SerializeData", "BuilderCreateSerializeData", "LvTransform2D", "FastPhysicsItem",
            ["BaseTrigger", {"triggerType": 20}]], "data": [["GuideKey", "PrologueTips2"]]},
        {"n": "Quiet", "parts": ["SerializeData", "BuilderCreateSerializeData", "LvTransform2D", "FastPhysicsItem",
            ["BaseTrigger", {"triggerType": 20}]], "data": [["GuideKey", "guideTips1"]]})",
             Lead);
    Enter("prologueMap_1");
    opened.clear();
    for (const char* name : {"Tip", "Quiet"}) {
        InTick([name] { World::Find(name)->GetComponent<BaseTrigger>()->Trigger(Hero()); });
    }
    EXPECT_THAT(opened, ElementsAre("GuideIntroduceNotification PrologueTips2"));
    EXPECT_THAT(counted, ElementsAre("43006", "45002"));
    *Notices::screen = {};
}

}  // namespace
