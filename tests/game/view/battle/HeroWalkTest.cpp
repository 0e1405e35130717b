#include "engine/view/parts/Stage.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyManager.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// The local player's hero, walking by input, with a wall at x = 4.
struct Yard {
    struct Stick : IInput {
        void Push(const LvVector2& direction) { moveInput = direction; }
    };

    Yard() {
        AssetPackage::Default().AddFolder("content");
        Stage::Open(Screen::InMemory(64, 36));
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"BaseMoveSpeed", "6000"}, {"DecayTime", "100"}}});
        auto add = [](const std::string& text) {
            return World::Instantiate(std::make_shared<Template>("Yard", text));
        };
        std::string rows = "\"....................\"";
        for (int i = 0; i < 11; i++) rows += ", \"....................\"";
        add(R"({"parts": [["AstarFindNode", {"origin": [-10000, -6000], "rows": [)" + rows + "]}]]}");
        add(R"({"at": [5000, 0], "parts": ["LvTransform2D", ["LvBoxCollider2D", {"size": [2000, 20000]}]]})");
        LockvaneManager::hooks->getInstantiatePlayerObject = [add](LvPlayer&) {
            return add(
                R"({"n": "Hero", "use": "^^CharacterLook.prefab", "layer": 8, "parts": ["SerializeData",
                "LvTransform2D", "LvCircleCollider2D", "LvRigidBody2D", "FastPhysicsItem", "BaseStateManager",
                "BasePhysicsController", "BaseAIController", "MoblieInputController", "PropertyHolder"],
                "data": [["PropertyConfig", "Hero"]],
                "kids": [{"n": "RotateByDirection1", "parts": ["LvFollowTransform2D"]}]})");
        };
        InputManager::SetInstance(std::make_unique<Stick>());
    }
};

struct HeroWalkTest : Yard, BattleTest {};

TEST_F(HeroWalkTest, IsSeenToWalkEvenlyAndNotIntoWalls) {
    PlayFor(2);  // until it has appeared
    const SceneObject* hero = PropertyManager::Instance()->localPlayer->Owner();
    static_cast<Stick&>(*InputManager::Instance()).Push(LvVector2::right);
    constexpr double frame = 0.016;
    for (int i = 0; i < 20; i++) World::Frame(frame);
    for (float last = hero->Position().x; last < 3;) {
        World::Frame(frame);
        const float x = hero->Position().x;
        ASSERT_NEAR(x - last, 6 * frame, 0.01) << x;
        last = x;
    }
    for (int i = 0; i < 60; i++) {
        World::Frame(frame);
        EXPECT_LT(hero->Position().x, 3.5 + 0.1);
    }
}

}  // namespace
