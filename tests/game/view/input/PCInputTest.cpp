#include "game/view/input/PCInput.h"

#include <gtest/gtest.h>

#include "engine/base/Routine.h"
#include "engine/ui/Ui.h"
#include "engine/view/Input.h"
#include "engine/world/World.h"
#include "game/battle/control/IInput.h"

using namespace vobrk;

namespace {

struct PCInputTest : testing::Test {
    ~PCInputTest() override { Input::ReleaseAll(); }
    void Frame() {
        device.Update();
        Input::NextFrame();
    }
    void Click(int button) {
        Input::OnMouseButton(button, true);
        Frame();
        Input::OnMouseButton(button, false);
        Frame();
    }
    PCInput device;
};

TEST_F(PCInputTest, CountsPressesHoweverLongTheyAre) {
    device.SetButtonIndex(ButtonName::Button1, 95);
    for (int i = 0; i < 10; i++) Click(1);
    EXPECT_EQ(device.ButtonIndex(ButtonName::Button1), 5);

    Input::OnKey('e', true);
    for (int i = 0; i < 3; i++) Frame();
    EXPECT_TRUE(device.IsButton(ButtonName::Button5));
    EXPECT_EQ(device.ButtonIndex(ButtonName::Button5), 1);

    Input::OnKey('p', true);
    Input::OnKey('p', false);  // within a frame
    for (int i = 0; i < 20; i++) Frame();
    EXPECT_EQ(device.ButtonIndex(ButtonName::Button15), 11);
}

TEST_F(PCInputTest, AButtonThatOffersAnAnswerDoesNothingElse) {
    using enum IInput::Answer;
    auto answers = std::make_shared<IInput::Answers>(IInput::Answers{Offered, Offered, None});
    device.SetNewSelcetAction(answers);
    Click(3);
    EXPECT_EQ(device.UISelectKey(), 0);
    EXPECT_EQ(device.UISelectTickKey(), 1);
    EXPECT_EQ(*answers, (IInput::Answers{Taken, Taken, None}));
    EXPECT_EQ(device.ButtonIndex(ButtonName::Button7), 0);
    Click(1);
    EXPECT_EQ(device.ButtonIndex(ButtonName::Button1), 1);
}

TEST_F(PCInputTest, AnswersNeedANewPress) {
    auto offer = [&] {
        auto answers = std::make_shared<IInput::Answers>();
        answers->fill(IInput::Answer::Offered);
        device.SetNewSelcetAction(answers);
    };
    Input::OnMouseButton(3, true);
    Frame();
    for (const char* button : {"NewSelectButton3", "NewSelectButton2"}) {  // a finger presses each in turn
        offer();
        for (int i = 0; i < 3; i++) Frame();
        EXPECT_EQ(device.UISelectTickKey(), 0) << button;
        touchControls->Hold(button, true);
        Frame();
        EXPECT_EQ(device.UISelectKey(), button[15] - '1');
        touchControls->Hold(button, false);
        device.SetUISelectKey(0, 0);
    }
}

TEST_F(PCInputTest, WalksAtOneSpeedInAllDirections) {
    Input::OnKey('w', true);
    Input::OnKey(Key::Right, true);
    Frame();
    EXPECT_NEAR(device.MoveInput().magnitude().AsDouble(), 1, 1e-6);
    device.NegateMove = true;
    EXPECT_LT(device.MoveInput().x, 0);
}

TEST_F(PCInputTest, NobodyWalksBehindADialog) {
    auto* dialog = World::Create("dialog", Canvas::Master().Owner())->AddComponent<Box>();
    dialog->Fill();
    Input::OnKey('w', true);
    for (bool blocks : {false, true}) {
        dialog->catchesPointer = blocks;
        Ui::Arrange({2400, 1080});
        Frame();
        EXPECT_EQ(device.MoveInput() == LvVector2::zero, blocks);
    }
    World::Quit();
}

}  // namespace
