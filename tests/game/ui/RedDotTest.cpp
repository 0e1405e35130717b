#include "game/ui/marks/RedDot.h"

#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/ui/Hand.h"
#include "engine/world/Template.h"
#include "game/core/SceneName.h"
#include "game/ui/marks/RedDotManager.h"

using namespace vobrk;

namespace {

bool hasMail, hasGift;
const RedDotCondition mail{"TestMail", [] { return hasMail; }};

struct RedDotTest : testing::Test {
    RedDotTest() {
        AssetPackage::Default().AddFolder("content/settings");
        hasMail = hasGift = false;
    }
    ~RedDotTest() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    static SceneObject* Mark(const std::string& node, bool once = false, bool refreshTree = true) {
        SceneObject* button = World::Create("Button");
        button->AddComponent<Button>();
        auto* dot = button->AddComponent<RedDot>();
        dot->redDotImage = World::Create("Badge", button);
        dot->SetNode(node, once, refreshTree);
        return button;
    }
    static bool IsMarked(const SceneObject* button) { return button->Child(0)->IsActive(); }
    static void Wait() {
        for (int i = 0; i < 40; i++) World::Frame(0.02);
    }
};

}  // namespace

TEST_F(RedDotTest, AMarkShowsWhatWaitsBelowIt) {
    SceneName::AfterSceneUnloaded("Lobby");
    RedDotManager::SetChildNode("LobbyUI_Relics", "Relics_1", [] { return hasGift; });
    SceneObject* relics = Mark("LobbyUI_Relics");
    SceneObject* one = Mark("Relics_1", true);
    Wait();
    EXPECT_FALSE(IsMarked(relics) || IsMarked(one));

    hasGift = true;
    RedDotManager::UpdateNode("Relics_1");
    Wait();
    EXPECT_TRUE(IsMarked(relics) && IsMarked(one));

    one->GetComponent<Button>()->onClick.Raise("click");  // seen once
    Wait();
    EXPECT_FALSE(IsMarked(relics) || IsMarked(one));
}

TEST_F(RedDotTest, OutsideTheTownMarksWaitUnlessTheyAreLookedAtAtOnce) {
    SceneName::AfterSceneUnloaded("Pond");
    hasGift = true;
    RedDotManager::SetChildNode("LobbyUI_Relics", "Gift", [] { return hasGift; });
    SceneObject* later = Mark("LobbyUI_Relics");
    Wait();
    EXPECT_FALSE(IsMarked(later));
    SceneObject* now = Mark("Gift", false, false);
    EXPECT_TRUE(IsMarked(now));
    now->GetComponent<RedDot>()->Clean();
    EXPECT_FALSE(IsMarked(now));
    SceneName::AfterSceneUnloaded("Lobby");
    Wait();
    EXPECT_TRUE(IsMarked(later));
}

// An element that listens to clicks takes them away from the button around it.
TEST_F(RedDotTest, OnlyMarksThatAreShownOnceHearClicks) {
    SceneObject* picture = World::Create("Picture");
    const Listeners& onClick = picture->AddComponent<Image>()->onClick;
    auto* dot = picture->AddComponent<RedDot>();
    for (bool once : {false, true, false}) {
        dot->SetNode("LobbyUI_Relics", once, true);
        EXPECT_EQ(onClick.IsEmpty(), !once);
    }
}

TEST_F(RedDotTest, AMarkOfALayoutLiesAtTheCornerOfItsButtonWhateverItsSize) {
    AssetPackage::Default().AddFolder("content/ui/styles");
    SceneName::AfterSceneUnloaded("Lobby");
    hasGift = true;
    RedDotManager::SetChildNode("LobbyUI_Relics", "Gift", [] { return hasGift; });
    SceneObject* panel =
        World::Instantiate(std::make_shared<Template>("panel", R"({"parts": ["Box"], "kids": [
            {"n": "wide", "use": "^^GoldButton.prefab", "set": {"Button": {"rect": [0, 0, 200, 60]}}, "kids": [
                {"use": "^^RedDot.prefab", "set": {"RedDot": {"nodeName": "Gift", "once": true}}}]},
            {"n": "small", "use": "^^GoldButton.prefab", "set": {"Button": {"rect": [300, 0, 50, 50]}}, "kids": [
                {"use": "^^RedDot.prefab", "set": {"RedDot": {"nodeName": "Gift"}}}]}]})"),
                           Canvas::Master().Owner());
    Wait();
    Hand hand;
    hand.Wait(0.1);
    for (const char* name : {"wide", "small"}) {
        const auto& button = *panel->Find(name)->GetComponent<Widget>();
        const Widget* mark = panel->Find(name)->Child(0)->Find("Badge")->GetComponent<Widget>();
        const Rect box = button.Box();
        const Vector2 corner = *Ui::ToScreen(button) * Vector2{box.x + box.width, box.y + box.height};
        ASSERT_TRUE(Ui::CenterOf(*mark)) << name;
        EXPECT_EQ(*Ui::CenterOf(*mark) - corner, (Vector2{-4, -4})) << name;
    }
    EXPECT_TRUE(hand.Press(*panel->Find("wide")->GetComponent<Widget>()));
    Wait();
    EXPECT_FALSE(panel->Find("wide")->Child(0)->Find("Badge")->IsActive());
}

TEST_F(RedDotTest, ATreeHasNoCirclesAndNineLevels) {
    RedDotNode nodes[]{{"1", "TestMail"}, {"2", ""}, {"3", ""}, {"4", ""}, {"5", ""},
                       {"6", ""},         {"7", ""}, {"8", ""}, {"9", ""}, {"10", ""}};
    for (int i = 0; i < 8; i++) EXPECT_TRUE(nodes[i + 1].AddChildren(nodes[i]));
    EXPECT_FALSE(nodes[0].AddChildren(nodes[8]));
    EXPECT_FALSE(nodes[9].AddChildren(nodes[8]));
    hasMail = true;
    EXPECT_TRUE(nodes[8].UpdateActive());
}
