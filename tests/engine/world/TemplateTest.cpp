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
struct Birthplace : Component {
    Vector2 position;
    void Awake() override { position = Owner()->Position(); }
};
const Kinds<Component>::Of<Birthplace> birthplace;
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
        "set": {"Gun": {"damage": 9}}, "kids": [{"n": "Extra"}]}]})");
    SceneObject* left = World::Instantiate("^^Rack.prefab")->Find("Left");
    EXPECT_EQ(left->GetComponent<Gun>()->damage, 9);
    EXPECT_EQ(left->GetComponent<Gun>()->muzzle.Get(), left->Find("Barrel/End"));
    EXPECT_EQ(left->layer, 20);
}

TEST_F(TemplateTest, AVariantChangesWhatItBeginsAs) {
    Write("Monster.prefab", R"({"parts": ["SerializeData"],
        "data": [["AITree", ""], ["Drop", "Gold"], ["Drop", "Food"], ["Name", "Monster"]],
        "kids": [{"n": "Render", "kids": [{"n": "Sprite", "view": ["Shine"], "at": [0, 500]}, {"n": "Shadow"}]},
                 {"n": "Arm", "parts": [["Gun", {"damage": 2, "muzzle": {"o": "Arm"}}]]}]})");
    Write("Slime.prefab", R"({"use": "^^Monster.prefab",
        "data": [["AITree", "Slime"], ["+Drop", "Slime"]],
        "set": {"Arm/Gun": {"damage": 5}, "Render/Sprite/Shine": {"muzzle": {"o": "Arm"}}},
        "kids": [{"n": "Render", "kids": [{"n": "Shadow", "off": true}, {"n": "Crown"}]}, {"n": "Tail"}]})");
    SceneObject* slime = World::Instantiate("^^Slime.prefab");
    auto* data = slime->GetComponent<SerializeData>();
    EXPECT_EQ(data->FindAll("AITree").size(), 1u);
    EXPECT_EQ(*data->FindValue("AITree"), "Slime");
    EXPECT_EQ(data->FindAll("Drop").size(), 3u);
    EXPECT_EQ(data->FindAll("Drop")[2]->strValue, "Slime");
    EXPECT_EQ(slime->ChildCount(), 3);
    EXPECT_EQ(slime->Find("Render")->ChildCount(), 3);
    EXPECT_EQ(slime->Find("Render/Sprite")->localPosition, (Vector2{0, 0.5f}));
    EXPECT_FALSE(slime->Find("Render/Shadow")->IsActive());
    EXPECT_EQ(slime->Find("Arm")->GetComponent<Gun>()->damage, 5);
    EXPECT_EQ(slime->Find("Arm")->GetComponent<Gun>()->muzzle.Get(), slime->Find("Arm"));

    Write("Flash.prefab", R"({"kids": [{"n": "Light", "view": ["Shine"]}]})");
    EXPECT_TRUE(AssetPackage::Default().Load<Template>("^^Slime.prefab")->HasParts());
    EXPECT_FALSE(AssetPackage::Default().Load<Template>("^^Flash.prefab")->HasParts());

    // With something to see, the fields of a look are read as well.
    World::SetHasView(true);
    EXPECT_THROW(World::Instantiate("^^Slime.prefab"), std::runtime_error);
}

TEST_F(TemplateTest, ACloneHasLinksAndPartsOfItsOwn) {
    Write("Panel.prefab", R"({"kids": [{"n": "Outside"}, {"n": "List", "kids": [{"n": "Row",
        "parts": [["Gun", {"muzzle": {"o": "List/Row/End"}}]],
        "kids": [{"n": "End", "parts": [["Gun", {"muzzle": {"o": "Outside"}}]]}]}]}]})");
    Write("Wide.prefab", R"({"use": "^^Panel.prefab", "set": {"List/Row/Gun": {"damage": 3}}})");
    SceneObject* panel = World::Instantiate("^^Wide.prefab");
    SceneObject* row = panel->Find("List/Row");
    row->Find("End")->AddComponent<Shine>();
    SceneObject* clone = World::InstantiateLike(row);
    EXPECT_EQ(clone->name, "Row(Clone)");
    EXPECT_EQ(clone->Parent(), row->Parent());
    EXPECT_EQ(clone->GetComponent<Gun>()->damage, 3);
    EXPECT_EQ(clone->GetComponent<Gun>()->muzzle.Get(), clone->Find("End"));
    EXPECT_EQ(clone->Find("End")->GetComponent<Gun>()->muzzle.Get(), panel->Find("Outside"));
    EXPECT_TRUE(clone->Find("End")->GetComponent<Shine>());
    EXPECT_TRUE(World::InstantiateLike(clone)->Find("End")->GetComponent<Shine>());
}

TEST_F(TemplateTest, WakesWhereItIsPut) {
    Write("Mark.prefab", R"({"at": [9000, 0], "parts": ["Birthplace"]})");
    auto mark = AssetPackage::Default().Load<Template>("^^Mark.prefab");
    SceneObject* parent = World::Create("parent");
    parent->localPosition = {10, 0};
    parent->localRotation = 90;
    for (SceneObject* above : {parent, static_cast<SceneObject*>(nullptr)}) {
        SceneObject* made = World::Instantiate(mark, {3, 4}, 45, above);
        EXPECT_NEAR(made->GetComponent<Birthplace>()->position.x, 3, 1e-5);
        EXPECT_NEAR(made->GetComponent<Birthplace>()->position.y, 4, 1e-5);
        EXPECT_NEAR(made->Rotation(), 45, 1e-4);
    }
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
    EXPECT_EQ(FailureOf("{\"kids\": [{\"n\": \"A\"}],\n\"set\": {\"A/Gun\": {}}}"),
              "Bad:2: there is no object A to set");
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

TEST_F(TemplateTest, LinksFromTheTopOfTheSceneLeadIntoTheNewOne) {
    Write("Trap.prefab", R"({"parts": ["SerializeData"], "data": [["Door", {"o": "/Doors/Left"}]]})");
    Write("First.scene", R"({"kids": [{"n": "Trap", "use": "^^Trap.prefab"},
        {"n": "Doors", "kids": [{"n": "Left"}]}]})");
    Write("Second.scene", "{\"kids\": [],\n\"parts\": [\"SerializeData\"]}");
    auto doorOf = [](SceneObject* trap) {
        return trap->GetComponent<SerializeData>()->FindObj<SceneObject>("Door");
    };
    for (int i = 0; i < 2; i++) {
        SceneLoader::Load("First");
        World::Frame(0.1);
        SceneObject* door = World::Find("Doors")->Find("Left");
        EXPECT_EQ(doorOf(World::Find("Trap")), door);
        EXPECT_EQ(doorOf(World::Instantiate("^^Trap.prefab")), door);
    }
    try {
        AssetPackage::Default().Load("Second");
        ADD_FAILURE();
    } catch (const std::exception& error) {
        EXPECT_STREQ(error.what(), "Second:2: a scene has only kids: \"parts\" belongs to one of them");
    }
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

TEST_F(TemplateTest, TheNetworkWaitsForTheLastSceneThatWasAskedFor) {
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
