#include "game/account/runs/RunResults.h"
#include "game/config/HubPages.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/modes/HomeScore.h"
#include "game/level/shops/SlotShop.h"
#include "game/panels/start/GameStartNotification.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

struct DramaRunTest : EasyRun {
    void SetUp() override {
        clock.reset();
        clock.emplace(now);
        EasyRun::SetUp();
        service->isEverythingOpen = true;
        ASSERT_TRUE(EntersTown());
        uid = QuillonNetwork::player().UserId;
        hand.Wait(1);
    }
    void Gather() {
        UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::DreamDrama, 0);
        hand.Wait(1);
        hand.Look("drama-page");
        Press("GoToBtn");
        ASSERT_TRUE(Comes([] { return SceneName::IsRoomScene(); }, 20)) << Ui::Dump();
        hand.Wait(2);
    }
    void EnterDrama() {
        Gather();
        Press("startBtn");
        hand.Wait(0.5);
        hand.Look("drama-entry");
        Press("enterBtn");
        ASSERT_TRUE(Arrives("DreamDramaMap")) << Ui::Dump();
    }
    static PropertyHolder* Home() {
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic)
            if (holder->propertyConfig() == HomeScore::Home) return holder;
        return nullptr;
    }
    void ChooseSchools() {
        ASSERT_TRUE(Shows("已选择 0/3")) << Ui::Dump();
        hand.Wait(1);
        hand.Look("drama-schools");
        std::vector<Widget*> schools;
        for (Widget* widget : World::FindComponents<Widget>())
            if (widget->Owner()->name == "btn" && Ui::CenterOf(*widget)) schools.push_back(widget);
        for (int i = 0; i < 3; i++) Press(*schools.at(static_cast<size_t>(i)));
        Press("startBtn");
        EXPECT_TRUE(Comes([] { return slotShop->ddsSlotDataDic.contains(1); }, 5));
        hand.Wait(3);
        hand.Look("drama-shop");
    }
    int64_t now = 1'769'400'000'000;  // in its week
    std::string uid;
};

TEST_F(DramaRunTest, KeepsTheHomeThroughAllWavesIntoTheRanking) {
    EnterDrama();
    ChooseSchools();
    hand.Wait(22);
    hand.Look("drama-wave");
    const std::string ware = slotShop->ddsSlotDataDic[1][0].config;

    Kill();
    Start();
    EXPECT_TRUE(EntersTown());
    Resume("DreamDramaMap");
    EXPECT_TRUE(Comes([&] {
        const auto slots = slotShop->ddsSlotDataDic.find(1);
        return slots != slotShop->ddsSlotDataDic.end() && slots->second[0].config == ware;
    })) << Ui::Dump();
    hand.Wait(1);
    MyLockvaneManager::play->onStepUpdateEndAction.Add(Listener<>([] {
        for (auto& [index, holder] : std::map(PropertyManager::Instance()->propertyDic.begin(),
                                              PropertyManager::Instance()->propertyDic.end())) {
            if (!holder->health || holder->isPlayer() || holder == Home() || holder->isDead()) continue;
            DamageParam blow;
            blow.damageMin = blow.damageMax = 100000;
            holder->health->Damage(blow);
        }
    }));
    EXPECT_TRUE(Comes(
        [&] {
            if (const BaseTrigger* gate = Gate(); gate && !SceneLoader::IsLoading()) Enter(*gate);
            return IsShown("Victory!");
        },
        400))
        << Ui::Dump();
    hand.Look("drama-won");
    Press("endBtn");
    hand.Wait(3);
    hand.Look("drama-result");
    Press("closeBtn");
    hand.Wait(1);
    Press("BackBtn");
    ASSERT_TRUE(Arrives("Lobby"));
    hand.Wait(2);
    UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::DreamDrama, 0);
    hand.Wait(1);
    Press("rankBtn");
    EXPECT_TRUE(Shows("resultText \"17\"")) << Ui::Dump();
    hand.Wait(1);
    hand.Look("drama-rank");
    Press("showRewardBtn");
    hand.Wait(1);
    hand.Look("drama-rewards");
}

TEST_F(DramaRunTest, IsLostWithTheHomeAndNotWithTheHero) {
    EnterDrama();
    hand.Wait(3);
    MyLockvaneManager::EnterTick([] {
        DamageParam blow;
        blow.damageMin = blow.damageMax = 1000;
        for (int i = 0; i < 3; i++) Hero().health->Damage(blow);
    });
    EXPECT_TRUE(Comes([] { return !Hero().isDead(); }, 8));
    EXPECT_FALSE(IsShown("Game Over!"));
    MyLockvaneManager::EnterTick([] {
        DamageParam blow;
        blow.damageMin = blow.damageMax = 100000;
        Home()->health->Damage(blow);
    });
    // Neither does a gate help any more that opens now.
    MyLockvaneManager::EnterTick(
        [] { TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::Portal); });
    EXPECT_TRUE(Comes([] { return IsShown("Game Over!"); }, 15)) << Ui::Dump();
    hand.Look("drama-lost");
    EXPECT_EQ(runResults->countProtocol().gameResult, 0);
}

struct LastMinuteOfDramaTest : DramaRunTest {
    LastMinuteOfDramaTest() { now = 1'769'983'200'000 - 60'000; }
};

TEST_F(LastMinuteOfDramaTest, ItsPageAndTileLeadToTheNextEventThen) {
    UIPanelManager::ShowPanel("GameStartNotification");
    hand.Wait(1);
    Press("activityBtn");
    hand.Wait(1);
    Button& tile = *UIPanelManager::GetPanel<GameStartNotification>()->gamePlayItemArray[0].btn;
    Press(tile);
    EXPECT_TRUE(Shows("GoToBtn")) << Ui::Dump();
    EXPECT_TRUE(Comes([] { return !IsShown("GoToBtn"); }, 150)) << Ui::Dump();
    hand.Wait(1);
    hand.Look("drama-over");
    UIPanelManager::HidePanel("HuntingActivityNotification");
    hand.Wait(1);
    hand.Look("drama-over-list");
    Press(tile);
    EXPECT_TRUE(Shows("选择你的阵营")) << Ui::Dump();
}

struct DramaEndTest : DramaRunTest {
    DramaEndTest() { now = 1'769'983'200'000 - 60'000; }
};

TEST_F(DramaEndTest, ARoomThatGathersOverItBeginsNoRun) {
    Gather();
    hand.Wait(60);
    Press("startBtn");
    hand.Wait(0.5);
    Press("enterBtn");
    EXPECT_TRUE(Shows("活动已经结束")) << Ui::Dump();
    hand.Wait(5);
    EXPECT_TRUE(SceneName::IsRoomScene());
}

}  // namespace
