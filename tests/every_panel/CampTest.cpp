#include "game/account/Send.h"
#include "game/config/GameType.h"
#include "game/config/HubPages.h"
#include "game/panels/hub/HubEntries.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "service/kit/Calendar.h"
#include "service/kit/Letters.h"
#include "tests/every_panel/ServedTest.h"
#include "tests/service/HasBegun.h"

using namespace vobrk;

namespace {

// The battle of the camps in its week, from the choice of a side to the letter at its end.
struct CampTest : ServedTest {
    static constexpr int fortune = 1246;
    static constexpr int64_t day = 86'400'000;

    void SetUp() override {
        ServedTest::SetUp();
        Enter();
        while (!Calendar::Find(service, Uid(), "29")) ahead += day;
        Send(C2S_PlaySceneState());
        LogIn();
    }
    void LogIn() {
        service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);
        hand.Wait(0.1);
    }
    static bool IsOpen() { return HubEntry{29, ""}.IsOpen(); }
    void OpenPage() {
        UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::Camps, 0);
        hand.Wait(2.5);
    }
    static const std::string& Read(std::string_view name) {
        for (Widget* widget : World::FindComponents<Widget>())
            if (widget->Owner()->name == name && Ui::CenterOf(*widget)) return widget->text;
        throw std::runtime_error(std::string(name) + " isn't shown");
    }
    static bool IsShown(std::string_view panel) {
        const BaseUIPanel* shown = UIPanelManager::GetPanel(std::string(panel));
        return shown && shown->IsShow();
    }
    void Win(int found, int seconds) {
        C2S_Count run;
        run.roomId = "camp " + std::to_string(++runs);
        run.gameType = GameType::SZBattle;
        run.rewardMulArray = {2, 0, 0, 0};
        run.gameTypeOtherMessage = Text("{0}|0|SZBattle1", seconds * 1000);
        run.roomNickNameArray = {"player"};
        run.characterName = {"Bowman"};
        MaterialData& material = run.materialData.emplace_back();
        material.id = fortune;
        material.num = found;
        ahead += 3 * 60'000;
        HasBegun(service, run, {Uid()});
        Send(run);
        hand.Wait(0.1);
        LogIn();
    }
    int runs = 0;
};

TEST_F(CampTest, AFortuneGoesFromARunToTheCampAndComesBackByLetter) {
    EXPECT_TRUE(IsOpen());
    OpenPage();
    ASSERT_TRUE(IsShown("SZBattleChooseSideNotification"));
    hand.Look("camp-side");
    PressShown("sideBtn1");
    EXPECT_FALSE(IsShown("SZBattleChooseSideNotification"));
    EXPECT_EQ(user->sZBattleSide, 1);
    EXPECT_EQ(Read("total1Txt"), Read("total2Txt"));
    hand.Look("camp");
    PressShown("submitBtn");  // the player has no fortune yet
    EXPECT_EQ(Read("ownTxt"), "0");

    Win(30, 95);
    Win(18, 80);
    OpenPage();
    EXPECT_EQ(Read("fortuneTxt"), "48/10");
    PressShown("submitBtn");
    hand.Look("camp-brought");
    EXPECT_EQ(Balance(fortune), 0);
    EXPECT_EQ(user->materialDic[fortune], 0);
    EXPECT_EQ(Read("ownTxt"), "192000");
    ASSERT_EQ(user->forgingBottleList.size(), 1u);
    EXPECT_EQ(std::string(service.profiles.Of(Uid()).potionSerialize.at(0)), user->forgingBottleList[0])
        << "or the service refuses the account in runs";

    Win(10, 90);
    OpenPage();
    for (Widget* widget : World::FindComponents<Widget>())
        if (widget->Owner()->name == "submitBtn") widget->onClick.Raise("press");
    UIPanelManager::HidePanel("HuntingActivityNotification");  // before the answer
    hand.Wait(0.5);
    EXPECT_EQ(service.profiles.Of(Uid()).potionSerialize.size(), 2u) << "no run has taken one along";
    EXPECT_EQ(user->forgingBottleList.size(), 2u);
    OpenPage();

    PressShown("rankBtn");
    hand.Wait(0.5);
    hand.Look("camp-ranks");
    EXPECT_EQ(Read("rankTimeText"), "01:20");
    PressShown("rewardBtn");
    hand.Look("camp-rewards");
    UIPanelManager::HidePanel("SZBattleRankRewardNotification");
    hand.Wait(0.5);
    PressShown("toggle2");
    hand.Look("camp-ranks-other");
    EXPECT_THROW(Read("rankTimeText"), std::runtime_error);

    ahead += 7 * day;
    service.Update();
    LogIn();
    hand.Wait(0.5);
    EXPECT_FALSE(IsShown("SZBattleRankNotification"));
    const auto letters = Letters::Of(service, Uid());
    const auto paid = std::ranges::find_if(letters, [](const S2C_MailData& letter) {
        return std::string(letter.title).find("封神") != std::string::npos;
    });
    ASSERT_NE(paid, letters.end());
    EXPECT_THAT(paid->itemData.numArray, testing::ElementsAre(300));
    EXPECT_FALSE(IsOpen());
}

}  // namespace
