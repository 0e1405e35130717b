#include "game/level/spawn/GameObjectRandom.h"

#include <gtest/gtest.h>

#include "tests/game/level/LevelTest.h"

using namespace vobrk;

namespace {

struct GameObjectRandomTest : LevelTest {};

}  // namespace

TEST_F(GameObjectRandomTest, TheDrawnOneIsInTheBattleAndTheOtherIsNot) {
    const std::string chest = R"("off": true, "layer": 24, "parts": ["BuilderCreateSerializeData",
        "LvTransform2D", "FastPhysicsItem", ["BaseTrigger", {"triggerType": 14}]])";
    SceneObject* scene = World::Instantiate(std::make_shared<Template>("Scene", Text(R"({{"kids": [
        {{"n": "Here", {0}}}, {{"n": "There", {0}}},
        {{"parts": [["GameObjectRandom", {{"objects": [{{"o": "Here"}}, {{"o": "There"}}],
                                          "probabilities": [0, 100]}}]]}}]}})",
                                                                                     chest)));
    InTick([] { GameObjectRandom::ChooseAll(); });
    Play(3);
    EXPECT_FALSE(Use(scene->Find("Here")->GetComponent<BaseTrigger>()));
    EXPECT_TRUE(Use(scene->Find("There")->GetComponent<BaseTrigger>()));
}
