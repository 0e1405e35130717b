#include "game/account/Entry.h"
#include "game/config/GameType.h"
#include "game/panels/modes/EchoDreamEnterNotification.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/Answer.h"
#include "tests/every_panel/ServedTest.h"
#include "tests/service/HasBegun.h"

using namespace vobrk;

namespace {

// The ladder of the echo dream, with the service behind it.
struct DreamTest : ServedTest {
    static constexpr int ticket = 2109, diamond = 0;

    void Climb(int rooms) {
        C2S_Count run;
        run.roomId = "dream " + std::to_string(++runs);
        run.gameType = GameType::EchoDream;
        run.rewardMulArray = {rooms, 0, 0, 0};
        HasBegun(service, run, {Uid()});
        Send(run);
        hand.Wait(0.1);
    }
    EchoDreamEnterNotification& OpenLadder() {
        Utils::AskForEchoDream();
        hand.Wait(1);
        return *UIPanelManager::GetPanel<EchoDreamEnterNotification>();
    }
    static Widget* Find(std::string_view name) {
        for (Widget* widget : World::FindComponents<Widget>())
            if (widget->Owner()->name == name && Ui::CenterOf(*widget)) return widget;
        throw std::runtime_error(std::string(name) + " isn't shown");
    }
    static std::ptrdiff_t CountShown(std::string_view name) {
        return std::ranges::count_if(World::FindComponents<Widget>(), [name](const Widget* widget) {
            return widget->Owner()->name == name && Ui::CenterOf(*widget);
        });
    }
    int runs = 0;
};

TEST_F(DreamTest, EachLayerRewardsOnce) {
    Enter();
    Give(ticket, 3);
    auto* panel = &OpenLadder();
    hand.Look("dream-new");
    EXPECT_TRUE(panel->enterNum->Owner()->IsActive());
    Climb(2);  // killed in the last room
    Climb(3);
    Climb(3);
    Climb(3);  // without a ticket
    EXPECT_EQ(Balance(ticket), 0);
    panel = &OpenLadder();
    EXPECT_EQ(panel->curLayer->text, "第2层");  // its reward can be claimed
    hand.Look("dream-claim");
    Press(*panel->btnReward);
    hand.Look("dream-rewards");
    const int before = Balance(diamond);
    Press(*panel->rewardView->rewardScrollView.Shown(0)->btnReward);
    EXPECT_EQ(Balance(diamond), before + 40 + 50);
    CloseRewards();
    EXPECT_EQ(panel->curLayer->text, "第3层");
    Send(C2S_EchoDreamLevelReward());
    hand.Wait(0.2);
    EXPECT_EQ(Balance(diamond), before + 40 + 50);
}

TEST_F(DreamTest, EndsWithTheLastLayerWhateverTheServiceSays) {
    Enter();
    S2C_EchoDream told;
    told.curLayer = 9999;
    UIPanelManager::ShowPanel("EchoDreamEnterNotification", told);
    hand.Wait(0.5);
    const auto& panel = *UIPanelManager::GetPanel<EchoDreamEnterNotification>();
    EXPECT_EQ(panel.curLayer->text, Text("第{0}层", DreamLadder::Layers()));
}

TEST_F(DreamTest, TicketsAreSoldWhileThereIsRoomForThem) {
    Enter();
    Give(diamond, 1000);
    Give(ticket, 5);
    auto& panel = OpenLadder();
    Press(*panel.btnBuy);  // the account already has as many as it can hold
    EXPECT_FALSE(panel.buyTicketView->Owner()->IsActive());
    service.accounts.Spend(Uid(), ticket, 3);
    Give(ticket, 1);
    const int before = Balance(diamond);
    for (int i = 0; i < 2; i++) {
        Press(*panel.btnBuy);
        if (i == 0) hand.Look("dream-ticket");
        Press(*panel.btnBuyTicket);
    }
    EXPECT_EQ(Balance(ticket), 5);
    EXPECT_EQ(Balance(diamond), before - 60);
    Send(C2S_EchoDreamTicketBuy());
    hand.Wait(0.2);
    EXPECT_EQ(Balance(ticket), 5);
}

TEST_F(DreamTest, StaysClosedWhenAnAnswerComesLate) {
    Enter();
    Give(diamond, 100);
    auto& panel = OpenLadder();
    Press(*panel.btnBuy);
    server->lateFrames = 60;
    Press(*panel.btnBuyTicket);
    panel.Hide();
    hand.Wait(2);
    EXPECT_EQ(Balance(ticket), 1);
    EXPECT_FALSE(panel.IsShow());
    OpenLadder();
    EXPECT_TRUE(panel.IsShow());
}

TEST_F(DreamTest, LikingAPlayerHidesOnlyTheirButton) {
    Enter();
    UIPanelManager::ShowPanel("EchoDreamRankNotification", 1);
    hand.Wait(0.6);
    S2C_EchoDreamRank ranks;
    ranks.rtCode = ApiMessage::Success;
    ranks.cycle = 1;
    ranks.thumbsUpLeft = 3;
    for (const char* name : {"a", "b", "c"}) {
        ranks.rankPlayerUid.push_back(name);
        ranks.roomNicknameArray.push_back(name);
        ranks.characterName.push_back("Bowman");
        ranks.gameResult.push_back(90);
    }
    Tell(*service.FindSession(Uid()), ranks);
    hand.Wait(0.2);
    for (int others : {2, 1, 0}) {
        Press(*Find("btnThumbs"));
        if (others > 0) hand.Look(Text("dream-likes-{0}", others));
        EXPECT_EQ(CountShown("btnThumbs"), others);
        EXPECT_EQ(CountShown("thumbsBg"), 3 - others);
    }
}

TEST_F(DreamTest, TheBestPlayersAreLikedAndRewarded) {
    Enter();
    Give(ticket, 1);
    Climb(3);
    UIPanelManager::ShowPanel("EchoDreamRankNotification", 1);
    hand.Wait(0.6);
    hand.Look("dream-ranks");
    Press(*Find("btnThumbs"));
    hand.Look("dream-ranks-liked");
    Press(*Find("toggle2"));
    Press(*Find("btnReward"));
    hand.Look("dream-ranks-week");
    for (int i = 0; i < 10; i++) {
        C2S_EchoDreamThumbsUp like;
        like.rankPlayerUid = Uid();
        Send(like);
    }
    C2S_EchoDreamRank ask;
    int likes = 0, left = -1;
    NetSystemManager::AddListener<S2C_EchoDreamRank>(
        Listener<S2C_EchoDreamRank>([&](const S2C_EchoDreamRank& reply) {
            likes = reply.thumbsNumArray.at(0);
            left = reply.thumbsUpLeft;
        }));
    Send(ask);
    hand.Wait(0.2);
    EXPECT_EQ(likes, 3);
    EXPECT_EQ(left, 0);
}

}  // namespace
