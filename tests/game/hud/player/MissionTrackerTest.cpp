#include "engine/platform/SaveFiles.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/TestFolder.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;

namespace {

TEST_F(HudTest, TheDeepDarkIsSavedOnceALevel) {
    TestFolder folder;
    SaveFiles::SetRoot(folder.path);
    SceneName::AfterSceneUnloaded("DeepDark_1");
    RoomCustomDataManager::Instance()->level = 3;
    RoomCustomDataManager::Instance()->deepDarkGameTicks = 100'000;
    World::Instantiate("^^MissionTracker.prefab", Canvas::Master().Owner());
    auto time = [] {
        return PlayerPrefsManager::GetPlayerPrefs<std::string>(PlayerPrefsKey::DeepDarkGameTime);
    };
    Frames(0.1);
    const std::string begin = time(), saved = *SaveFiles::Load("settings.json");
    EXPECT_TRUE(IsShown(begin));
    PlayFor(3);
    Frames(0.1);
    EXPECT_FALSE(IsShown(begin));
    EXPECT_EQ(time(), begin);
    EXPECT_EQ(*SaveFiles::Load("settings.json"), saved);
    EXPECT_EQ(PlayerPrefsManager::GetPlayerPrefs<int>(PlayerPrefsKey::DeepDarkGameLevel), 3);
}

TEST_F(HudTest, TheChestsOfTheSkyCountUntilTheirMoment) {
    EventDispatcher::Instance().Dispatcher(EventName::GameEvent::OnPortalAppear, FP(60));
    Frames(0.1);
    EXPECT_TRUE(IsShown(Utils::DeltaTimeCountdown((60 - LockvaneManager::Time()).AsFloat())));
}

}  // namespace
