#include <gmock/gmock.h>

#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/lockstep/SyncTimer.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;

namespace {

struct CutsceneTest : LevelTest {};

TEST_F(CutsceneTest, TheBattleWaitsForItsEnd) {
    std::vector<std::string> said;
    const std::string event = Text("{0}{1}", EventName::GameEvent::OnSpeak, hero->index);
    EventDispatcher::Instance().AddListener(
        event, Listener<std::string, bool>([&](std::string text, bool) { said.push_back(text); }));
    EventDispatcher::Instance().AddListener(
        EventName::GameEvent::OnTimelineNpcTalk,
        Listener<std::string, std::string, int>(
            [&](std::string who, std::string text, int) { said.push_back(who + text); }));

    AddTemplate("Scene", Text(R"({{"parts": ["LvTransform2D", ["PlayableDirector", {{"tracks": [
        [{{"start": 0, "length": 200, "do": ["HolderSpeakClip", {{"holderIndex": {0}, "speakStr": "hello"}}]}}],
        [{{"start": 300, "length": 200, "do": ["NpcTalkClip", {{"npcTalkConfig": ["A", "B"], "str": ["a", "b"],
            "npcTalkConfigProbability": [0, 1000], "isStrSameIndexWithNpcTalkConfig": true}}]}}]]}}],
        ["BaseTimelineItem", {{"duration": 1000}}]]}})",
                              hero->index));
    Ref<SceneObject> scene;
    bool isOver = false;
    InTick([&] {
        scene = GameResourceManager::LoadSyncAndSyncInstantiate("^^Scene.prefab", {}, 0);
        LockvaneManager::Timer().SetTimer([&](int32_t) { isOver = true; }, FP::EN1);
    });
    const FP before = LockvaneManager::Time();
    for (int i = 0; i < 10; i++) World::Frame(0.05);
    EXPECT_LT(LockvaneManager::Time(), before + FP::EN1);
    EXPECT_FALSE(isOver);
    EXPECT_THAT(said, testing::ElementsAre("hello", "Bb"));
    for (int i = 0; i < 20; i++) World::Frame(0.05);
    EXPECT_FALSE(scene);
    EXPECT_TRUE(isOver);
    EventDispatcher::Instance().ClearListener(event);
    EventDispatcher::Instance().ClearListener(EventName::GameEvent::OnTimelineNpcTalk);
}

}  // namespace
