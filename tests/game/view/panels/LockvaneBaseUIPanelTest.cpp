#include "game/view/panels/LockvaneBaseUIPanel.h"

#include <gmock/gmock.h>

#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/lockstep/InputData.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct RoomChoice : LockvaneBaseUIPanel {
    std::vector<std::string> heard;
    bool endsAtOnce = false;

protected:
    void HidePanel() override { Hide(); }
    void OnMasterClientUIMessage(int type, const std::string& msg) override {
        heard.push_back(Text("master {0} {1}", type, msg));
        if (endsAtOnce) LockvaneEnd();
    }
    void OnClientUIMessage(int playerId, int type, const std::string& msg) override {
        heard.push_back(Text("{0}: {1} {2}", playerId, type, msg));
    }
};
const Kinds<Component>::Of<RoomChoice> registered;

struct LockvaneBaseUIPanelTest : LocalLockstep {
    LockvaneBaseUIPanelTest() {
        InputManager::SetInstance(std::make_unique<IInput>());
        StartScene();
        Play(40);
        InputManager::Instance()->SetUIOtherMessage(9, "early");
        Play(3);
        panel = World::Create("Choice")->AddComponent<RoomChoice>();
        MyLockvaneManager::SetLockvaneUISelect(panel);
    }
    void Frames(int count) {
        for (int i = 0; i < count; i++) World::Frame(FrameTime);
    }
    static InputData Record(int owner, int key, const std::string& text) {
        InputData record;
        record.ownerID = static_cast<uint8_t>(owner);
        record.AddInt(BaseInputController::LockvaneUISelectTick, key);
        record.AddString(BaseInputController::LockvaneUISelect, text);
        return record;
    }

    RoomChoice* panel;
};

TEST_F(LockvaneBaseUIPanelTest, AChoiceIsHeardOnceAndThePlayGoesOn) {
    Frames(10);
    EXPECT_THAT(panel->heard, IsEmpty());
    const int ticks = LockvaneManager::Ticks();
    InputManager::Instance()->SetUIOtherMessage(3, "1$4$7");
    Frames(10);
    EXPECT_THAT(panel->heard, ElementsAre("master 3 1$4$7", "1: 3 1$4$7"));
    EXPECT_EQ(LockvaneManager::Ticks(), ticks);
    EXPECT_TRUE(panel->LockvaneEnd());
    EXPECT_FALSE(panel->LockvaneEnd());
    Frames(10);
    EXPECT_GT(LockvaneManager::Ticks(), ticks);

    MyLockvaneManager::SetLockvaneUISelect(panel);  // a second choice in the same scene
    Frames(10);
    panel->endsAtOnce = true;
    InputManager::Instance()->SetUIOtherMessage(1, "end");
    Frames(10);
    EXPECT_FALSE(MyLockvaneManager::IsPauseGame());
}

TEST_F(LockvaneBaseUIPanelTest, NoPlayersChoiceHidesAnothers) {
    Frames(10);
    const int now = MyLockvaneManager::uiSelectTick();
    const InputData first = Record(1, now, "1_a"), same = Record(2, now, "1_b"), odd = Record(3, now, "x"),
                    future = Record(4, now + 1000, "1_c"), later = Record(4, now, "1_d");
    panel->OnStepUpdate({&first, &same, &odd, &future});
    panel->OnStepUpdate({&first, &same, &odd, &later});
    EXPECT_THAT(panel->heard, ElementsAre("master 1 a", "1: 1 a", "2: 1 b", "4: 1 d"));
}

}  // namespace
