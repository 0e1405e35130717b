/*
 * Checks the console by the lines that can be seen in it. Messages are handed to it directly or
 * sent through the log, and the fixture collects the labels on the screen from top to bottom, so
 * folding and unfolding are tested by their effect and not by the console's own lists.
 */
#include "game/ui/console/GuiConsole.h"

#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/MainThread.h"
#include "engine/ui/Hand.h"
#include "engine/world/World.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct GuiConsoleTest : testing::Test {
    GuiConsoleTest() {
        AssetPackage::Default().AddFolder("content");
        UIPanelManager::Init();
    }
    ~GuiConsoleTest() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    // The visible lines, from top to bottom.
    std::vector<std::string> Lines() {
        // Gives the console a moment to lay out its rows after the last change.
        hand.Wait(0.1);
        std::map<float, std::string> byHeight;
        for (Widget* label : World::FindComponents<Widget>()) {
            if (label->Owner()->name != "messageText") continue;
            // Screen heights grow upwards, so the negative height sorts the topmost line first. A
            // label without a place on the screen is left out.
            if (auto place = Ui::CenterOf(*label)) byHeight[-place->y] = label->text;
        }
        std::vector<std::string> lines;
        for (auto& [height, text] : byHeight) lines.push_back(text);
        return lines;
    }
    Hand hand;
};

TEST_F(GuiConsoleTest, KeepsTheLastLinesAndFoldsThem) {
    UINotificationUtil::ShowConsoleNotification();
    auto* console = GuiConsole::Get<LogGuiConsole>();
    EXPECT_TRUE(console->IsShown());
    for (int i = 1; i <= 101; i++) console->HandleLog({Text("line {0}", i)});
    EXPECT_EQ(Lines().back(), "line 101");
    console->ClearLog();
    for (const char* text : {"a", "a", "b"}) console->HandleLog({text});
    Log::Warning("a");
    // A message from the log reaches the console only when the main thread works off its queue.
    MainThread::Drain();
    EXPECT_THAT(Lines(), ElementsAre("a", "a", "b", "a"));
    EXPECT_TRUE(hand.Press(*World::Find("collapseToggle")->GetComponent<Widget>()));
    // Only equal neighbours are folded, so the last "a" stays apart from the first two.
    EXPECT_THAT(Lines(), ElementsAre("a", "b", "a"));

    console->ClearLog();
    console->HandleLog({"message"}, {{"field 1"}, {"field 2", Log::Level::Error}});
    EXPECT_THAT(Lines(), ElementsAre("message"));
    for (Widget* widget : World::FindComponents<Widget>()) {
        // Several widgets may have this caption; the first that can be pressed is enough.
        if (widget->text == "展开" && hand.Press(*widget)) break;
    }
    EXPECT_THAT(Lines(), ElementsAre("message", "field 1", "field 2"));
}

}  // namespace
