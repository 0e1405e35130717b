#include "engine/view/parts/Animator.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/view/characters/AnimatorClips.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;

namespace {

// The braziers look like those of this player's ark, even if that is known only later.
TEST_F(HudTest, ARoomShowsTheArkOfThePlayerWhoDecides) {
    if (!CustomLockvaneManager::instance()) World::Create("Scene")->AddComponent<CustomLockvaneManager>();
    SceneObject* camp = World::Instantiate("^^Camp.prefab");
    auto burns = [&](const char* controller) {
        PlayFor(2);
        auto* fire = camp->Find("ShipTorchLeft_2/Sprite")->GetComponent<Animator>();
        return fire->Controller() == Utils::LoadController(controller);
    };
    EXPECT_TRUE(burns("^^ShipTorch_Controller.controller"));
    auto& arks = RoomCustomDataManager::Instance()->PlayerShipEffectDic;
    arks[LockvaneManager::smallestAndActiveId()] = {"Hull_1", "Torch_2", "unknown"};
    EXPECT_TRUE(burns("^^FrostTorch_Controller.controller"));
    arks.clear();
    EXPECT_TRUE(burns("^^ShipTorch_Controller.controller"));
}

}  // namespace
