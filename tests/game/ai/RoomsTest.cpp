#include <gmock/gmock.h>

#include "engine/world/SceneLoader.h"
#include "engine/world/SerializeData.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/core/SerializeDataKey.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomState.h"
#include "tests/game/GameTables.h"
#include "tests/game/HealHero.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

// The game's own rooms, played by a hero on automatic.
struct RoomsTest : LocalLockstep, GameTables, testing::WithParamInterface<const char*> {
    RoomsTest() {
        SceneLoader::On().afterUnload.Add(Listener<std::string>(&SceneName::AfterSceneUnloaded));
        auto* run = RoomCustomDataManager::Instance();
        run->Init();
        SceneLoader::On().beforeLoad.Add(
            Listener<>([run] { run->randomSeed = 1; }));  // the fight must be the same each time
        auto role = std::make_shared<MyRoleData>();
        role->role = GetParam();
        run->playerRoleDataDic[1] = role;
        InputManager::SetInstance(std::make_unique<IInput>());
        EventDispatcher::Instance().AddListener(
            EventName::GameEvent::OnFinish, Listener<bool>([this](bool isWon) { ends.push_back(isWon); }));
    }
    ~RoomsTest() override {
        EventDispatcher::Instance().ClearListener(EventName::GameEvent::OnFinish);
        World::Quit();
        AssetPackage::Default().Clear();
    }
    std::vector<bool> ends;
};

TEST_P(RoomsTest, AHeroOnAutomaticClearsThemAllAndWins) {
    SceneLoader::Load("Pond");
    std::vector<std::string> rooms;
    for (int frame = 0; frame < 10 * 60 * 100 && ends.empty(); frame++) {
        World::Frame(FrameTime);
        HealHero();
        if (rooms.empty() || rooms.back() != SceneName::current()) {
            rooms.push_back(SceneName::current());
            SceneSerializeData::Instance()->SetValue(SerializeDataKey::AIAutoKey, "OfflinePlayerAITree");
        }
    }
    EXPECT_THAT(rooms, ElementsAre("Pond", "Lanes", "Camp", "Den"));
    EXPECT_THAT(ends, ElementsAre(true));
}

INSTANTIATE_TEST_SUITE_P(Heroes, RoomsTest, testing::Values("BloodMage", "Bowman", "Old"));

}  // namespace
