#include <gmock/gmock.h>

#include "engine/view/Sprite.h"
#include "game/account/runs/RunResults.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/BigMaps.h"
#include "game/config/tables/Cards.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/hud/results/Medals.h"
#include "game/level/flow/ProcessManager.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/start/PlayedRun.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

// The panels after a run, with what a run could have brought.
struct ResultsTest : PlayedRun {
    static std::map<int64_t, ProcessManager::Counts>& Counts() {
        return ProcessManager::Instance()->countDic;
    }

    void Begin() {
        PlayedRun::Begin({.room = "Camp", .hero = "BloodMage"});
        hand.Wait(2);
        LoadRows<LongBigMapConfig>(
            {{{"ID", "LongMapFirst"}, {"Num", "2"}, {"BigMap", "BigMapFirst;BigMapCastle"}}});
        LoadRows<BigMapIntroduceConfig>(
            {{{"ID", "1"}, {"BigMapSceneName", "BigMapFirst"}, {"Name_TxLocalize", "霜雪之地"}},
             {{"ID", "2"}, {"BigMapSceneName", "BigMapCastle"}, {"Name_TxLocalize", "旧王城"}}});
        vobrk::Run().gameType = GameType::LongMap;
        vobrk::Run().specialMapRow = "LongMapFirst";
        vobrk::Run().specialMapIntArray = {0, 1};
        for (int card = 1; card < CardConfig::Instance->NumRows(); card++)
            vobrk::Run().playerNewCardPackageDic[1].push_back(card);
        LockvaneManager::Players()[0]->name = "沃琳";
        *runResults = {};
        runResults->countProtocol = [this] { return count; };
        runResults->isCredited = [this] { return isCredited; };
        runResults->leave = [this] { left++; };
        count.gameTime = 768'000;
        count.exp = 730;
        count.passCountConfig = "LongMapFirst-s";
        count.rewardMulArray = {7, 1, 100, 3};
        count.moneyData.diamond = 100;
        count.moneyData.crystal = 12;
        count.materialData.resize(2);
        count.materialData[0].id = 0;
        count.materialData[0].num = 30;
        count.materialData[1].id = 39;
        count.materialData[1].num = 2;
        EquipmentManager& pack = *Hero().equipmentManager;
        for (int card : {1, 2, 3, 5, 8}) pack.PickUpRewardCard(CardConfig::Instance->GetAt(card));
        for (int card : {1, 4}) pack.PickUpCard(CardConfig::Instance->GetAt(card), pack.cardPackageList);
    }
    static void Bring(int id, const std::string& hero, int talentLevel = 0) {
        auto role = std::make_shared<MyRoleData>();
        role->role = hero;
        role->talentLevel = talentLevel;
        role->talentExperience = 100;
        vobrk::Run().playerRoleDataDic[id] = role;
    }
    static void Join(int index, const std::string& name, const std::string& hero) {
        auto player = std::make_shared<LvPlayerInfo>();
        player->id = static_cast<uint8_t>(index);
        player->trueIndex = static_cast<uint8_t>(index);
        player->name = name;
        const_cast<std::vector<std::shared_ptr<LvPlayerInfo>>&>(LockvaneManager::Players()).push_back(player);
        Bring(index, hero);
    }
    void End(bool isWon) {
        battleState->isGameOver = !isWon;
        EventDispatcher::Instance().Dispatcher(EventName::GameEvent::OnFinish, isWon);
        Press("endBtn");
    }
    static std::string SpriteOf(const Widget& widget) { return widget.sprite ? widget.sprite->name : ""; }

    C2S_Count count;
    bool isCredited = true;
    int left = 0;
};

TEST_F(ResultsTest, ALostRunShowsHowFarItCameAndLeadsHome) {
    Begin();
    End(false);
    hand.Wait(4);
    hand.Look("results-lost");
    EXPECT_TRUE(IsShown("旧王城  2-3\""));
    EXPECT_TRUE(IsShown("00:12:4"));
    EXPECT_TRUE(IsShown("talentAddTxt \"+730\""));
    EXPECT_TRUE(IsShown("failImg"));
    EXPECT_FALSE(IsShown("PNum"));
    Press("结算战利品");
    hand.Wait(0.5);
    hand.Look("trophies");
    EXPECT_TRUE(IsShown("numTxt \"70\""));
    EXPECT_TRUE(IsShown("numTxt \"30\""));
    Press("返回主城");
    EXPECT_EQ(left, 1);
}

TEST_F(ResultsTest, APartySeesWhoWasBestAtWhat) {
    Begin();
    Join(2, "林间风吹过的树叶落在了旧王城里", "Bowman");
    Join(3, "老矿工", "Old");
    Join(4, "泡泡", "Bubble");
    Counts()[1] = {140, 3, 25'310, 9'000, 420, 4, 1, 1};
    Counts()[2] = {140, 2, 12'345, 4'000, 410, 9, 0, 0};
    Counts()[3] = {88, 1, 9'999, 0, 0, 22, 0, 2};
    Counts()[4] = {51, 0, 10'000'001 - 9'000'000, 0, 100, 3, 0, 0};
    Counts()[-1] = {999, 999, 999, 99'999'999, 999'999, 999, 999, 999};  // bosses, which win no medals
    End(true);
    hand.Wait(4);
    hand.Look("results-party");
    using enum StatType;
    const auto medals = GetAchievementDic();
    EXPECT_THAT(medals.at(1), ElementsAre(BossDamage, KillEnemy, MaxHpAndMaxShield, GoldEarned));
    EXPECT_THAT(medals.at(2), ElementsAre(KillEnemy));  // as many
    int shown = 0;
    for (Widget* widget : World::FindComponents<Widget>())
        shown += widget->Owner()->name == "achievementItem(Clone)" && widget->Owner()->IsActive();
    EXPECT_GE(shown, 6);
    EXPECT_FALSE(IsShown("failImg"));

    Press("战绩");
    hand.Wait(0.5);
    hand.Look("deeds");
    EXPECT_TRUE(IsShown("\"25.3K\"") && IsShown("\"12.3K\"") && IsShown("\"9999\""));
    Press("冒险归来");
    hand.Wait(0.5);
    EXPECT_TRUE(IsShown("talentAddTxt"));
    Press("结算战利品");
    Press("返回主城");
    EXPECT_EQ(left, 1);
}

TEST_F(ResultsTest, EachModeCountsInItsOwnWay) {
    struct Mode {
        int type;
        const char *row, *shown;
    };
    Begin();
    vobrk::Run().enterSceneName = {"Season002", "Season004"};
    vobrk::Run().level = 2;
    const Mode modes[] = {{0, "-a", "rewardLevelIcon_a"},
                          {GameType::Tower, "Tower-7", "rewardLevelImage [rewardLevelIcon] \"7\""},
                          {GameType::SkyBattle, "SkyBattle-7", "rewardLevelIcon_d"},
                          {GameType::DreamDrama, "DreamDrama", "结算战利品"},
                          {GameType::DeepDark, "DeepDark-7", "6层 12:4"},
                          {GameType::SZBattle, "SZBattle0-7", "rewardLevelIcon_sss"},
                          {GameType::SeasonAdventure, "Season-7", "远征队加成：0%"},
                          {GameType::IDB, "IDB", "返回主城"}};
    for (const Mode& mode : modes) {
        SCOPED_TRACE(mode.type);
        vobrk::Run().gameType = mode.type;
        count.passCountConfig = mode.row;
        UIPanelManager::ShowPanel("EarnNotification");
        hand.Wait(3.2);
        hand.Look("results-mode-" + std::to_string(mode.type));
        EXPECT_TRUE(IsShown(mode.shown)) << Ui::Dump();
        UIPanelManager::HidePanel("EarnNotification", true);
        hand.Wait(0.5);
    }
    UIPanelManager::ShowPanel("TowerRewardNotification");
    hand.Wait(0.5);
    hand.Look("tower-rewards");
    EXPECT_TRUE(IsShown("200 魔晶"));
}

TEST_F(ResultsTest, AGiftForSharingIsPromisedUntilItHasCome) {
    Begin();
    End(true);
    EXPECT_TRUE(IsShown("firstShareObj"));
    S2C_MemoirsShareReward gift;
    gift.rtCode = ApiMessage::Success;
    NetSystemManager::OnEvent(EventCode::ReceiveServerData, NetSystemManager::GetProtocolBytes(gift), 0);
    UIPanelManager::HidePanel("EarnNotification", true);
    hand.Wait(0.5);
    UIPanelManager::ShowPanel("EarnNotification");  // after the next run
    hand.Wait(0.5);
    EXPECT_FALSE(IsShown("firstShareObj"));
    EXPECT_TRUE(IsShown("finishShareObj"));
}

// Whatever is missing, the player gets home.
TEST_F(ResultsTest, NothingToShowKeepsNobody) {
    Begin();
    count = {};
    isCredited = false;
    vobrk::Run().playerRoleDataDic.clear();
    vobrk::Run().specialMapRow = "Unknown";
    End(false);
    hand.Wait(4);
    hand.Look("results-nothing");
    Press("结算战利品");
    EXPECT_TRUE(Shows("这一次没有带回战利品"));
    Press("返回主城");
    EXPECT_EQ(left, 1);
}

}  // namespace
