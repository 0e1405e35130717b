#include <gtest/gtest.h>

#include "engine/world/SerializeData.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

using namespace vobrk;

TEST(AutoAddComponentTest, AddsWhatIsKnownAndGoes) {
    SceneObject* lead = World::Instantiate(std::make_shared<Template>(
        "Lead", R"({"parts": [["AutoAddComponent", {"components": ["Nobody", "SerializeData"]}]]})"));
    EXPECT_TRUE(lead->GetComponent<SerializeData>());
    EXPECT_EQ(lead->GetComponents<Component>().size(), 2u);
    for (int i = 0; i < 4; i++) World::Frame(0.02);
    EXPECT_EQ(lead->GetComponents<Component>().size(), 1u);
    World::Quit();
}
