#include "engine/world/Template.h"

#include <gtest/gtest.h>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

struct Gun : Component {
    int damage = 1;
    Ref<SceneObject> muzzle;
    void ReadFields(FieldReader& reader) override {
        reader.Read("damage", damage);
        reader.Read("muzzle", muzzle);
    }
};
struct Shine : Component {};
struct SceneClock : Component {
    double atWake = -1;
    void Awake() override { atWake = World::Time().sinceSceneLoaded; }
};
const Kinds<Component>::Of<Gun> gun;
const Kinds<Component>::Of<Shine> shine;
const Kinds<Component>::Of<SceneClock> sceneClock;

class TemplateTest : public testing::Test {
protected:
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    void Write(const std::string& name, const std::string& text) {
        folder.Write(name, text);
        AssetPackage::Default().AddFolder(folder.path);
    }
    std::string FailureOf(const std::string& text) {
        Write("Bad.prefab", text);
        try {
            World::Instantiate("^^Bad.prefab");
        } catch (const std::exception& error) {
            return error.what();
        }
        return "nothing was thrown";
    }
    TestFolder folder;
};

TEST_F(TemplateTest, MakesObjectsFromFilesAndFromOtherTemplates) {
    Write("Pistol.prefab", R"({"layer": 20,
        "parts": ["SerializeData", ["Gun", {"damage": 7, "muzzle": {"o": "Barrel/End"}}]],
        "view": ["Shine"],
        "data": [["WeaponConfig", "Pistol"], ["Muzzle", {"o": "Barrel"}]],
        "kids": [{"n": "Barrel", "at": [500, -250], "kids": [{"n": "End"}]}]})");
    SceneObject* pistol = World::Instantiate("^^Pistol.prefab");
    EXPECT_EQ(pistol->name, "Pistol(Clone)");
    EXPECT_EQ(pistol->layer, 20);
    EXPECT_EQ(pistol->GetComponent<Gun>()->muzzle.Get(), pistol->Find("Barrel/End"));
    EXPECT_EQ(pistol->Find("Barrel")->localPosition, (Vector2{0.5f, -0.25f}));
    EXPECT_EQ(*pistol->GetComponent<SerializeData>()->FindValue("WeaponConfig"), "Pistol");
    EXPECT_EQ(pistol->GetComponent<SerializeData>()->FindObj<SceneObject>("Muzzle"), pistol->Find("Barrel"));
    EXPECT_EQ(pistol->GetComponent<Shine>(), nullptr);  // nobody is looking

    Write("Rack.prefab", R"({"kids": [{"use": "^^Pistol.prefab", "n": "Left", "at": [1000, 0],
        "set": {"Gun": {"damage": 9}}, "data": [["WeaponConfig", "Second"]], "kids": [{"n": "Extra"}]}]})");
    SceneObject* left = World::Instantiate("^^Rack.prefab")->Find("Left");
    EXPECT_EQ(left->GetComponent<Gun>()->damage, 9);
    EXPECT_EQ(left->GetComponent<Gun>()->muzzle.Get(), left->Find("Barrel/End"));
    EXPECT_EQ(left->GetComponent<SerializeData>()->FindAll("WeaponConfig").size(), 2u);
    EXPECT_EQ(left->layer, 20);

    SceneObject* again = World::InstantiateLike(left);
    EXPECT_EQ(again->Parent(), left->Parent());
    EXPECT_EQ(again->name, "Left(Clone)");
    EXPECT_EQ(again->GetComponent<Gun>()->damage, 9);
}

TEST_F(TemplateTest, SaysWhereAFileIsWrong) {
    EXPECT_EQ(FailureOf("{\"n\": \"x\",\n\"parts\": [\"Gnu\"]}"), "Bad:2: unknown part Gnu");
    EXPECT_EQ(FailureOf("{\"parts\": [[\"Gun\",\n{\"damge\": 1}]]}"),
              "Bad:2: nobody reads the field \"damge\"");
    EXPECT_EQ(FailureOf("{\"parts\": [[\"Gun\",\n{\"muzzle\":\n{\"o\": \"End\"}}]]}"),
              "Bad:3: there is no object End");
    EXPECT_EQ(FailureOf("{\"at\": [0.5, 1]}"), "Bad:1: whole number expected");
    EXPECT_EQ(FailureOf("{\"use\": \"^^../Bad.prefab\"}"), "Bad:1: no template ^^../Bad.prefab");
    EXPECT_EQ(FailureOf("{\"colour\": 1}"), "Bad:1: unknown key \"colour\"");
    Write("Other.prefab", "{\"kids\": [\n{\"use\": \"^^Bad.prefab\"}]}");
    EXPECT_EQ(FailureOf("{\"use\": \"^^Other.prefab\"}"), "Other:2: ^^Bad.prefab would take part in itself");
}

TEST_F(TemplateTest, ChangesScenesWithNoticesInOrder) {
    Write(
        "First.scene",
        R"({"kids": [{"n": "SceneSerializeData", "parts": ["SceneSerializeData"], "data": [["NextScene", "Second"]]}]})");
    Write("Second.scene", R"({"kids": [{"n": "Only"}]})");
    std::string seen;
    auto& on = SceneLoader::On();
    on.beforeLoad.Add(Listener<>([&] { seen += "before "; }));
    on.beforeLoadOnce.Add(Listener<>([&] { seen += "once "; }));
    on.afterUnload.Add(Listener<std::string>([&](const std::string& name) { seen += name + " "; }));
    on.afterLoad.Add(Listener<>([&] { seen += World::Find("Only") ? "has " : "has not "; }));

    SceneObject* kept = World::Create("kept");
    World::KeepAcrossScenes(kept);
    SceneLoader::Load("First");
    EXPECT_TRUE(SceneLoader::IsLoading());
    World::Frame(0.1);
    EXPECT_EQ(seen, "before once First has not ");
    ASSERT_TRUE(SceneSerializeData::Instance());
    EXPECT_EQ(*SceneSerializeData::Instance()->FindValue("NextScene"), "Second");

    seen.clear();
    SceneLoader::Load("Second");
    SceneLoader::Load("Nowhere");  // logged, and the other one goes on
    World::Frame(0.1);
    EXPECT_EQ(seen, "before Second has ");
    EXPECT_EQ(SceneLoader::Current(), "Second");
    EXPECT_EQ(SceneSerializeData::Instance(), nullptr);
    EXPECT_EQ(World::Find("kept"), kept);
}

TEST_F(TemplateTest, ANewScenesClockBeginsBeforeItWakes) {
    Write("First.scene", R"({"kids": [{"n": "Clock", "parts": ["SceneClock"]}]})");
    World::Frame(5);
    SceneLoader::Load("First");
    World::Frame(1);
    EXPECT_EQ(World::Find("Clock")->GetComponent<SceneClock>()->atWake, 0);
    World::Frame(1);
    EXPECT_EQ(World::Time().sinceSceneLoaded, 1);
}

TEST_F(TemplateTest, TheNetworkWaitsUntilTheLastSceneAskedForStands) {
    static bool isPaused;
    isPaused = false;
    Write("First.scene", "{}");
    SceneLoader::SetPauseNetwork([](bool paused) { isPaused = paused; });
    SceneLoader::Load("First", true);
    EXPECT_TRUE(isPaused);
    SceneLoader::Load("First");  // the room was left meanwhile
    World::Frame(0.1);
    EXPECT_FALSE(isPaused);

    SceneLoader::On().afterLoadOnce.Add(Listener<>([] { SceneLoader::Load("First", true); }));
    SceneLoader::Load("First", true);
    World::Frame(0.1);
    EXPECT_TRUE(isPaused);
    World::Frame(0.1);
    EXPECT_FALSE(isPaused);
}

}  // namespace
