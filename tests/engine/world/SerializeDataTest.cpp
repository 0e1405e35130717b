#include "engine/world/SerializeData.h"

#include <gtest/gtest.h>

#include "engine/world/World.h"

using namespace vobrk;

namespace {

class SerializeDataTest : public testing::Test {
protected:
    void TearDown() override { World::Quit(); }
    SceneObject* owner = World::Create("owner");
    SerializeData& data = *owner->AddComponent<SerializeData>();
};

TEST_F(SerializeDataTest, TheFirstOfEqualKeysCounts) {
    data.dataList = {{"key", "first", {}, {}, {}}, {"key", "second", {}, {}, {}}};
    EXPECT_EQ(data.FindAll("key").size(), 2u);
    data.SetValue("key", "changed");
    data.SetValue("new", "value");
    EXPECT_EQ(*data.FindValue("key"), "changed");
    EXPECT_EQ(data.dataList[1].strValue, "second");
    EXPECT_EQ(*data.FindValue("new"), "value");
    EXPECT_EQ(data.FindValue("Key"), nullptr);
}

TEST_F(SerializeDataTest, ObjectsAreFoundByTypeWhileTheyLive) {
    SceneObject* target = World::Create("target");
    data.FindOrAdd("object").orvelObj = target;
    data.FindOrAdd("component").orvelObj = &data;
    data.FindOrAdd("array").orvelObjArray = {target, &data};
    EXPECT_EQ(data.FindObj<SceneObject>("object"), target);
    EXPECT_EQ(data.FindObj<SerializeData>("object"), nullptr);
    EXPECT_THROW(data.FindObj<SerializeData>("component"), std::invalid_argument);
    EXPECT_EQ(data.FindObjArray<SceneObject>("array"), (std::vector<SceneObject*>{target, nullptr}));
    World::DestroyNow(target);
    EXPECT_EQ(data.FindObj<SceneObject>("object"), nullptr);
}

TEST_F(SerializeDataTest, TheScenesOwnIsFoundByItsName) {
    EXPECT_EQ(SceneSerializeData::Instance(), nullptr);
    auto* ofScene = World::Create("SceneSerializeData")->AddComponent<SceneSerializeData>();
    EXPECT_EQ(SceneSerializeData::Instance(), ofScene);
    World::DestroyNow(ofScene->Owner());
    EXPECT_EQ(SceneSerializeData::Instance(), nullptr);
}

}  // namespace
