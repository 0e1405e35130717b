#include "game/panels/start/GameStartNotification.h"

#include "engine/world/SceneLoader.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BoxMessages.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class GameStartTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        SceneName::AfterSceneUnloaded("Lobby");
        peer->State = ClientState::JoinedLobby;
        user->isProloguesuccess = true;
        user->hunterLevel = 1;
        user->Nickname = "Eve";
        user->strengthDataManager.curStrength = 60;
    }
    void Open() {
        UIPanelManager::ShowPanel("GameStartNotification");
        hand.Wait(0.5);
        panel = UIPanelManager::GetPanel<GameStartNotification>();
    }
    // The room that was asked for since the last call: its mode, difficulty and config. The server refuses
    // it.
    std::string Room() {
        if (peer->State != ClientState::Joining) return "";
        peer->State = ClientState::JoinedLobby;
        const Hashtable& room = peer->enterRoomParamsCache.RoomOptions.CustomRoomProperties;
        return Text("{0} {1} {2}", room.Get("GameType", -1), room.Get("Difficulty", -1),
                    room.Get("GameConfig", std::string("?")));
    }
    static bool IsShown(const ElementBase& element) { return element.Object()->IsActive(); }

    GameStartNotification* panel = nullptr;
};

TEST_F(GameStartTest, LeadsIntoARoomOfTheChosenChapter) {
    user->unlockItemSet = {UnlockItem::ChapterII, UnlockItem::ChapterIII};
    user->hunterLevel = 5;
    Open();
    hand.Look("start-3");
    EXPECT_EQ(panel->chapterNameText->text, "深渊回声");
    EXPECT_EQ(panel->costText->text, "16");
    EXPECT_EQ(panel->vitalityText->text, "60/60");
    EXPECT_TRUE(hand.Press(*panel->startBtn));
    EXPECT_TRUE(hand.Press(*panel->startBtn));  // already asked for
    EXPECT_EQ(Room(), "2 2 2");
    EXPECT_TRUE(hand.Press(*panel->startBtn));  // it was refused
    EXPECT_EQ(Room(), "2 2 2");

    user->strengthDataManager.curStrength = 15;
    EXPECT_TRUE(hand.Press(*panel->startBtn));
    EXPECT_EQ(Room(), "");
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("体力不足，需要16点体力"));
    hand.Wait(3);
    EXPECT_TRUE(hand.Press(*panel->chapterItemArray[0].Root()->GetComponent<Widget>()));
    hand.Wait(0.5);
    hand.Look("start-1");
    EXPECT_FALSE(IsShown(panel->vitalityObj) || IsShown(panel->chapter3BoxObj));
    EXPECT_TRUE(hand.Press(*panel->startBtn));
    EXPECT_EQ(Room(), "2 0 ");
}

TEST_F(GameStartTest, TellsWhyAChapterIsLockedUntilItOpens) {
    Open();
    EXPECT_EQ(panel->chapterNameText->text, "四境远征");
    EXPECT_TRUE(hand.Press(*panel->chapterItemArray[3].Root()->GetComponent<Widget>()));
    hand.Wait(0.5);
    hand.Look("start-locked");
    EXPECT_EQ(panel->chapterLockText->text, "猎魔等级达到18级开启");
    hand.Press(*panel->startBtn);
    EXPECT_EQ(Room(), "");
    EXPECT_TRUE(hand.Press(*panel->closeBtn));
    hand.Wait(0.5);

    user->unlockItemSet = {UnlockItem::ChapterIV};
    Open();
    EXPECT_FALSE(IsShown(panel->chapterLockObj));
    EXPECT_TRUE(hand.Press(*panel->startBtn));
    EXPECT_EQ(Room(), "2 3 3");
}

TEST_F(GameStartTest, ShowsOnlyThePrologueUntilItIsFinished) {
    user->isProloguesuccess = false;
    user->unlockItemSet = {UnlockItem::ChapterII};
    Open();
    hand.Look("start-prologue");
    EXPECT_EQ(panel->chapterItemArray[0].chapterText->text, "序  章");
    EXPECT_FALSE(panel->chapterItemArray[1].Root()->IsActive());
    EXPECT_FALSE(IsShown(panel->closeBtn) || IsShown(panel->vitalityObj) ||
                 IsShown(panel->chapterRewardText));
    EXPECT_TRUE(IsShown(panel->clickEffect));
    EXPECT_TRUE(hand.Press(*panel->startBtn));
    EXPECT_EQ(SceneLoader::Current(), "prologueMap_001");
    EXPECT_EQ(Room(), "");
}

TEST_F(GameStartTest, GivesTheEnergyChestsOfTheDay) {
    user->unlockItemSet = {UnlockItem::ChapterII};
    user->hunterLevel = 5;
    Open();
    EXPECT_EQ(peer->Sent<C2S_GetAbyssBox>().at(0).rewardType, -1);
    S2C_AbyssBoxInfoData energy;
    auto shown = [&](int current, std::vector<int> states) {
        energy.rtCode = ApiMessage::Success;
        energy.curNum = current;
        energy.dayState = std::move(states);
        Receive(energy);
        return Text("{0} {1:.2f} {2}", panel->chapter3BoxProgressText->text,
                    panel->chapter3BoxFillImage->fillAmount, IsShown(panel->box_Red));
    };
    EXPECT_EQ(shown(7, {2, 0, 0}), "<color=#FF2121>7</color>/<color=#FFFFFF>10</color> 0.40 false");
    EXPECT_EQ(shown(80, {2, 2, 2}), "<color=#FFFFFF>80</color>/<color=#FFFFFF>15</color> 1.00 false");
    EXPECT_EQ(shown(11, {2, 1, 0}), "<color=#FFB925>11</color>/<color=#FFFFFF>10</color> 1.00 true");
    hand.Look("start-energy");
    peer->sent.clear();
    EXPECT_TRUE(hand.Press(*panel->chapter3BoxBtn));
    EXPECT_EQ(peer->Sent<C2S_GetAbyssBox>().at(0).rewardType, 1);

    S2C_GetAbyssBox reply;
    reply.rtCode = ApiMessage::Success;
    reply.abyssBoxInfoData = energy;
    reply.abyssBoxInfoData.dayState = std::vector{2, 2, 0};
    reply.boxData.typeArray = std::vector{4};
    reply.boxData.configArray = std::vector<BaseProtocol::String>{""};
    reply.boxData.numArray = std::vector{40};
    Receive(reply);
    EXPECT_FALSE(IsShown(panel->box_Red));
    EXPECT_EQ(user->crystal, 40);
}

TEST_F(GameStartTest, ListsTheOtherModesAndTheEntriesLeft) {
    user->hunterLevel = 9;
    user->unlockItemSet = {UnlockItem::SkyBattle};
    user->materialDic = {{2101, 1}, {2102, 3}};
    Open();
    EXPECT_TRUE(hand.Press(*panel->dailyBtn));
    hand.Wait(0.5);
    hand.Look("start-daily");
    auto &dream = panel->gamePlayItemArray[0], &sky = panel->gamePlayItemArray[1];
    EXPECT_EQ(dream.lockText->text, "猎魔等级达到9级开启");
    EXPECT_TRUE(hand.Press(*dream.btn));
    EXPECT_EQ(sky.bottomText->text, "今日免费次数：1/2");
    EXPECT_TRUE(hand.Press(*sky.btn));
    hand.Wait(0.2);
    hand.Look("start-difficulty");
    EXPECT_TRUE(hand.Press(*panel->normalBtn));
    EXPECT_EQ(Room(), "3 1 SkyBattle");

    // Then the player needs tickets, and at last can't enter at all.
    user->materialDic[2101] = 0;
    EXPECT_TRUE(hand.Press(*panel->gamePlayCloseBtn));
    hand.Wait(0.5);
    EXPECT_TRUE(hand.Press(*panel->dailyBtn));
    hand.Wait(0.5);
    EXPECT_EQ(sky.bottomText->text, "天空之战门票剩余：3");
    user->materialDic[2102] = 0;
    EXPECT_TRUE(hand.Press(*sky.btn));
    EXPECT_FALSE(IsShown(panel->difficultyBtnGroup));
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("天空之战门票不足"));
    EXPECT_TRUE(hand.Press(*panel->gamePlayCloseBtn));
    hand.Wait(3);

    user->unlockItemSet.insert(UnlockItem::Tower);
    UIPanelManager::InvokePanelMethod("GameStartNotification", "ClickWeeklyBtn");
    hand.Wait(0.5);
    hand.Look("start-weekly");
    EXPECT_THAT(panel->gamePlayItemArray[0].bottomText->text, testing::StartsWith("结算倒计时 "));
    EXPECT_EQ(panel->gamePlayItemArray[2].lockText->text, "卡牌总星数达到100后开启");
    EXPECT_TRUE(hand.Press(*panel->gamePlayItemArray[0].btn));
    EXPECT_EQ(Room(), "1 0 Tower");
}

TEST_F(GameStartTest, EntersTheDreamDramaWhereTheSettingsSay) {
    std::vector<Cells> rows{
        {{"ID", "ActivitySpecialScene"}, {"Value1", "2"}, {"Value2", "DreamDramaMap;Other"}},
        {{"ID", "ActiveActivityIsOpen"}, {"Value1", "1"}, {"Value3", "10"}}};
    for (const char* name : {"SeasonAdventure", "VitalityMax", "VitalityMaxMonthCard", "CostVitality"})
        rows.push_back({{"ID", name}, {"Value1", "60"}});
    LoadRows<BaseSettingConfig>(rows);
    user->hunterLevel = 2;
    user->unlockItemSet = {UnlockItem::PhantomTheaterMap};
    Open();
    EXPECT_TRUE(hand.Press(*panel->activityBtn));
    hand.Wait(0.5);
    hand.Look("start-activity");
    EXPECT_EQ(panel->gamePlayItemArray[1].gameType, GameType::ActivityGamePlay);
    EXPECT_TRUE(hand.Press(*panel->gamePlayItemArray[0].btn));
    EXPECT_EQ(Room(), "");
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("今日进入次数已达到上限"));
    hand.Wait(3);
    user->materialDic[2104] = 1;
    EXPECT_TRUE(hand.Press(*panel->gamePlayItemArray[1].btn));
    EXPECT_EQ(Room(), "6 0 DreamDrama");
}

}  // namespace
