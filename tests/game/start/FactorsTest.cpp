#include "engine/view/parts/SpriteRenderer.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Difficulty.h"
#include "game/panels/backpack/FactorBackpackNotification.h"
#include "game/panels/factors/FactorNotification.h"
#include "game/session/lobby/LobbyTriggerManager.h"
#include "tests/game/start/PlayedRun.h"
#include "tests/game/start/ShortRun.h"

using namespace vobrk;

namespace {

// What the town has for players who own factors and boxes, and the camp where factors are put in.
struct FactorsTest : PlayedRun {
    void SetUp() override {
        PlayedRun::SetUp();
        service->isEverythingOpen = true;
        ASSERT_TRUE(EntersTown());
        hand.Wait(1);
    }
    // Somebody of the town by the name of their template.
    void TalkTo(const std::string& person, const std::string& answer) {
        PropertyHolder* there = LobbyTriggerManager::FindPerson(person);
        ASSERT_TRUE(there) << person;
        PutHero(there->lvTransform2D()->position() + LvVector2(0, -1));
        EXPECT_TRUE(Shows(answer));
        hand.Look("talk " + person);
        Press("newSelectObj1");
    }
    void Walk(int key, double seconds) {
        Input::OnKey(key, true);
        hand.Wait(seconds);
        Input::OnKey(key, false);
        hand.Wait(0.2);
    }
    static int Owned(int material) { return UserDataManager::Instance()->materialDic[material]; }
    static int OwnedFactors() {
        int count = 0;
        for (int id : Factors::Owned(UserDataManager::Instance()->materialDic)) count += Owned(id);
        return count;
    }
};

TEST_F(FactorsTest, AreSplitPouredAndFoundInEggs) {
    constexpr int fragments = 100, dew = 1001;
    TalkTo("LobbyFactor", "看看因子");
    ASSERT_TRUE(Shows("全部星级"));
    hand.Wait(1);
    hand.Look("played-factors");
    Press("晨露");
    Press("maxbtn");
    Press("decomposebtn");
    EXPECT_TRUE(Comes([&] { return Owned(dew) == 0; }, 2));
    EXPECT_EQ(Owned(fragments), 11000);

    Press("星盘");
    hand.Wait(0.5);
    Touch(1, "primebtn");
    hand.Wait(2);
    hand.Look("played-astrolabe");
    Lift(1);
    Press("领取");
    EXPECT_TRUE(Shows("获得奖励"));
    hand.Wait(1);
    hand.Look("played-chest");
    EXPECT_EQ(Owned(fragments), 10000);
    Press("确定");

    const int before = OwnedFactors();
    Press("砸蛋");
    hand.Wait(0.5);
    Press("BuyBtn");  // free of charge, once a day
    Press("确定");
    EXPECT_TRUE(Shows("获得奖励"));
    hand.Wait(0.5);
    hand.Look("played-egg");
    EXPECT_EQ(OwnedFactors(), before + 1);
    Press("确定");
    EXPECT_TRUE(Shows("23小时59分钟"));
    hand.Look("played-eggs");
    Press("closeBtn");
    hand.Wait(1);
    EXPECT_FALSE(IsShown("因子背包"));
}

TEST_F(FactorsTest, AreSoldByKate) {
    TalkTo("Kate", "看看货物");
    Press("因子商店");
    ASSERT_TRUE(Shows("后自动补货"));
    hand.Wait(0.5);
    hand.Look("played-store");
    const int before = OwnedFactors();
    Press("buyBtn");
    Press("buybtn");
    Press("confirmBtn");
    EXPECT_TRUE(Shows("获得奖励"));
    EXPECT_EQ(OwnedFactors(), before + 1);
}

TEST_F(FactorsTest, LieInBoxesBesideOtherThingsToChooseFrom) {
    TalkTo("Keeper", "看看宝箱");
    hand.Wait(1);
    Press("foreverItemBoxBtn");
    hand.Wait(0.5);
    hand.Look("played-boxes");
    const std::string uid = QuillonNetwork::player().UserId;
    auto before = service->accounts.Balances(uid);
    Press("openBtn");
    hand.Wait(0.5);
    Press("chooseItem(Clone)");
    hand.Look("played-choice");
    Press("sureBtn");
    EXPECT_TRUE(Shows("获得奖励"));
    hand.Wait(1);
    hand.Look("played-chosen");
    int opened = 0, given = 0;
    for (auto [id, count] : service->accounts.Balances(uid)) {
        opened += std::max(before[id] - count, 0);
        given += std::max(count - before[id], 0);
        EXPECT_TRUE(count == before[id] || count == Utils::GetMoneyNum(id)) << id;
    }
    EXPECT_EQ(opened, 1);
    EXPECT_GT(given, 0);
}

TEST_F(FactorsTest, HelpInTheSecondChapterAndBringDarkOnes) {
    ShortenRun("LongMapDifficultyN2_1", 1);
    UIPanelManager::ShowPanel("GameStartNotification");
    Press("第二章");
    Press("startBtn");
    ASSERT_TRUE(Arrives("RoomFactor"));
    hand.Wait(1);
    Walk('a', 0.4);
    Walk('w', 0.4);
    EXPECT_TRUE(Shows("星盘"));
    hand.Look("camp-astrolabe");
    Press("btn7Obj");
    Press("巧手");
    Press("装配");
    hand.Wait(1);
    hand.Look("camp-factors");
    Press("closeBtn");
    hand.Wait(0.5);
    hand.Look("camp-astrologer");
    const SceneObject* stars = World::Find("Num1");  // above the astrologer, for those who come along
    ASSERT_TRUE(stars);
    EXPECT_EQ(stars->GetComponent<SpriteRenderer>()->sprite->name,
              Text("damageNum_yellow_{0}", FactorConfig::Instance->Get(1004)->StarLevel));
    Press("startBtn");
    Press("enterBtn");
    ASSERT_TRUE(Comes([] { return SceneName::current().starts_with("Short"); }, 20)) << Ui::Dump();
    hand.Wait(3);
    hand.Look("second-chapter");
    EXPECT_EQ(RoomCustomDataManager::Instance()->lightFactor, std::vector{1004});
    Press("进入冒险");
    Press("宝藏");
    Press("BeginGame");
    ASSERT_TRUE(Comes([&] { return TryPress("endBtn"); }, 120)) << Ui::Dump();
    Press("结算战利品");
    Press("返回主城");
    ASSERT_TRUE(Arrives("Lobby"));
    hand.Wait(1);
    EXPECT_EQ(Owned(1004), 999);
}

}  // namespace
