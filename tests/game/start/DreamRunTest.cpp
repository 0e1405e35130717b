#include "game/account/Entry.h"
#include "game/account/UserDataManager.h"
#include "game/account/runs/RunResults.h"
#include "game/battle/Notices.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

// A layer of the echo dream, from its ladder through three rooms and back.
struct DreamRunTest : EasyRun {
    static constexpr int diamond = 0, ticket = 2109;

    int Has(int material) { return service->accounts.Balance(uid, material); }
    void EnterDream() {
        EnterTown();
        uid = QuillonNetwork::player().UserId;
        ASSERT_TRUE(Comes([&] { return Has(ticket) == 5; }, 70));  // they come by themselves
        hand.Wait(1);
        Utils::AskForEchoDream();
        Press("btnEnter");
    }
    void TakePack(const std::string& picture) {
        EXPECT_TRUE(Shows("选择一份奖励")) << Ui::Dump();
        hand.Wait(2);
        Press("btn");
        hand.Wait(0.5);
        hand.Look(picture);
        SceneSerializeData::Instance()->SetValue(SerializeDataKey::AIAutoKey, "");  // a player's own hands
        Press("confirmBtn");
        Input::OnFocus(false);  // they answer a message at once
        hand.Wait(1);
        Input::OnFocus(true);
        EXPECT_TRUE(Comes([] { return !IsShown("选择一份奖励"); }, 5));
    }
    void ClearRoom(const char* result) {
        bool isLedOut = false;
        EXPECT_TRUE(Comes(
            [&] {
                MakeEasy();
                StrikeDown();
                const BaseTrigger* gate = Find(TriggerType::ChangeSceneEchoDream);
                if (gate && !std::exchange(isLedOut, true))
                    Enter(*gate);
                return IsShown(result);
            },
            70))
            << Ui::Dump();
        hand.Wait(2);
    }
    void GoOnAfterAKill(std::string_view scene) {
        Kill();
        Start();
        EXPECT_TRUE(EntersTown());
        EXPECT_TRUE(Shows("你还在一个房间里"));
        Press("确定");
        ASSERT_TRUE(Arrives(scene));
        hand.Wait(2);
        EXPECT_TRUE(MyLockvaneManager::play->IsSinglePlayerPause) << "it waits behind the settings";
        Press("closeBtn");
    }
    std::string uid;
};

TEST_F(DreamRunTest, LeadsThroughThreeRoomsAlsoAfterKills) {
    EnterDream();
    ASSERT_TRUE(Arrives("EchoDream_Lanes")) << Ui::Dump();
    TakePack("dream-pack");
    hand.Look("dream-room");
    ClearRoom("挑战成功");
    hand.Look("dream-result");
    EXPECT_EQ(Has(ticket), 4);
    Press("waitBtn");
    hand.Wait(2);
    EXPECT_FALSE(IsShown("挑战成功")) << "while one still stands there";
    PutHero(Hero().pos() + LvVector2(-4, -4));
    hand.Wait(2);
    Enter(*Find(TriggerType::ChangeSceneEchoDream));
    EXPECT_TRUE(Shows("挑战成功"));

    GoOnAfterAKill("EchoDream_Lanes");
    EXPECT_TRUE(Shows("挑战成功")) << Ui::Dump();
    hand.Wait(2);
    Press("nextBtn");
    ASSERT_TRUE(Arrives("EchoDream_Orchard"));
    TakePack("dream-pack2");
    GoOnAfterAKill("EchoDream_Orchard");
    ClearRoom("挑战成功");
    Press("nextBtn");
    ASSERT_TRUE(Arrives("EchoDream_Bridges"));
    TakePack("dream-pack3");
    // What comes in the tick that ends it belongs to it, too.
    Notices::screen->openPanel = [open = Notices::screen->openPanel](auto& name, auto& data) {
        open(name, data);
        Hero().SetMoney(1000);
    };
    ClearRoom("本层已通过");
    hand.Look("dream-won");
    const int before = Has(diamond);
    EXPECT_GT(before, 0) << "also if the game is closed here";
    EXPECT_EQ(runResults->countProtocol().rewardMulArray.at(2), Hero().money());
    Press("lobbyBtn");
    ASSERT_TRUE(Arrives("Lobby"));
    EXPECT_TRUE(Shows("领取奖励")) << Ui::Dump();
    EXPECT_EQ(Has(ticket), 4);
    EXPECT_EQ(Has(diamond), before);
    Press("btnEnter");
    EXPECT_TRUE(Comes([&] { return Has(diamond) == before + 40; }, 5));
    hand.Look("dream-town");
}

TEST_F(DreamRunTest, AFallenPlayerLosesATicketAndNoMore) {
    EnterDream();
    ASSERT_TRUE(Arrives("EchoDream_Lanes"));
    TakePack("dream-pack");
    EXPECT_TRUE(Comes([&] {  // a shield of the deck takes the first blow
        MyLockvaneManager::EnterTick([] {
            DamageParam blow;
            blow.damageMin = blow.damageMax = 1000;
            if (!Hero().isDead()) Hero().health->Damage(blow);
        });
        hand.Wait(0.5);
        return IsShown("Game Over!");
    }));
    Press("endBtn");
    EXPECT_TRUE(Shows("挑战失败")) << Ui::Dump();
    UIPanelManager::ShowPanel("NewSettingNotification");
    hand.Wait(1);
    UIPanelManager::HidePanel("NewSettingNotification");
    hand.Wait(1);
    const int ticks = LockvaneManager::Ticks();
    hand.Wait(1);
    EXPECT_EQ(LockvaneManager::Ticks(), ticks);  // it waits for its results to be left
    hand.Look("dream-lost");
    Press("lobbyBtn");
    ASSERT_TRUE(Arrives("Lobby"));
    EXPECT_TRUE(Shows("开始挑战")) << Ui::Dump();
    EXPECT_TRUE(IsShown("第1层"));
    EXPECT_EQ(Has(ticket), 4);
    Press("btnEnter");
    ASSERT_TRUE(Arrives("EchoDream_Lanes"));
    EXPECT_EQ(vobrk::Run().echoDreamSelectedRewards, "") << "begins again";
}

TEST_F(DreamRunTest, NobodyBringsMoreThanTheirAccountHas) {
    SceneLoader::On().afterLoad.Add(Listener<>([] { UserDataManager::Instance()->astrolabeLevel = 6; }));
    EnterDream();
    EXPECT_FALSE(Comes([] { return SceneName::current() == "EchoDream_Lanes"; }, 10));
}

}  // namespace
