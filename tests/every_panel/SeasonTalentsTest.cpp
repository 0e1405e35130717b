#include "game/panels/season/SeasonTalentNotification.h"
#include "game/ui/dialogs/InputFieldNotification.h"
#include "service/answers/Season.h"
#include "service/kit/Ladder.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

using Panel = SeasonTalentNotification;

struct SeasonTalentsTest : ServedTest {
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    void Rise(int levels) {
        service.Step([&] {
            const Season season = Season::Need(service, Uid());
            Ladder::Gain(service, Uid(), season.Name("level"), levels * season.row->Exp);
        });
        Seasons::Tell(service, *service.FindSession(Uid()));
        hand.Wait(0.1);
    }
    int LevelOf(int talent) {
        return SeasonTalents::LevelOf(user->seasonAdventureData.talentData.talentPageData.talentDataArray,
                                      talent);
    }
};

TEST_F(SeasonTalentsTest, GrowByPressing) {
    Open<Panel>();
    hand.Look("season-talents-new");
    UIPanelManager::GetPanel<Panel>()->Hide();
    Rise(11);
    auto& panel = Open<Panel>();
    Press(*panel.upBtn);
    EXPECT_EQ(LevelOf(1), 1);
    Press(*panel.allUpBtn);
    EXPECT_EQ(LevelOf(1), 3);
    Press(panel.talentBtn[4]);
    Press(*panel.upBtn);
    Press(panel.talentBtn[8]);
    Press(*panel.upBtn);
    EXPECT_EQ(LevelOf(9), 1);
    hand.Look("season-talents");
    Press(panel.talentBtn[11]);
    hand.Look("season-talents-closed");

    Press(*panel.talentRightBtn);
    Press(*panel.chooseTalentBtn);
    hand.Look("season-talents-pages");
    Give(4, 60);
    Press(*panel.talentPageBtn[1].lockBtn);
    Agree();
    EXPECT_EQ(Balance(4), 0);
    Press(*panel.chooseTalentBtn);
    Press(panel.talentPageBtn[1]);
    EXPECT_EQ(LevelOf(1), 0);
    Press(*panel.changeNameBtn);
    auto& dialog = *UIPanelManager::GetPanel<InputFieldNotification>();
    dialog.inputField->text = "冬天";
    Press(*dialog.confirmBtn);
    EXPECT_EQ(panel.talentPageNameText->text, "冬天");
    Press(*panel.chooseTalentBtn);
    Press(panel.talentPageBtn[0]);
    EXPECT_EQ(LevelOf(1), 3);
    Press(*panel.resetBtn);
    Agree();
    EXPECT_EQ(LevelOf(1), 0);
    EXPECT_EQ(panel.curTalentNumText->text, "11");
}

TEST_F(SeasonTalentsTest, EndWithTheSeasonWhileTheirPageIsOpen) {
    Rise(3);
    auto& panel = Open<Panel>();
    Press(*panel.upBtn);
    EXPECT_EQ(panel.curTalentNumText->text, "2");
    Clock::Advance(28 * 86'400);
    service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);  // as with each new day
    hand.Wait(0.1);
    EXPECT_EQ(panel.curTalentNumText->text, "0");
    EXPECT_EQ(LevelOf(1), 0);
}

}  // namespace
