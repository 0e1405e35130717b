#include "game/account/runs/DeepDarkSave.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/panels/modes/tower/NewDeepDarkNotification.h"
#include "game/panels/modes/tower/TowerNotification.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "tests/every_panel/ServedTest.h"
#include "tests/service/HasBegun.h"

using namespace vobrk;

namespace {

// The tower's page, with the service behind it.
struct TowerTest : ServedTest {
    static constexpr int diamond = 0;

    void Climb(int floors, int64_t minutes, std::vector<BaseProtocol::String> party = {}) {
        C2S_Count run;
        run.roomId = "climb " + std::to_string(++runs);
        run.gameType = GameType::Tower;
        run.numOfPeriods = user->numOfPeriods;
        run.rewardMulArray = {floors, 0, 0, 0};
        run.gameTypeOtherMessage = std::to_string(minutes * 60'000);
        run.characterName = std::vector<BaseProtocol::String>{"Bowman", "Scat"};
        run.roomNickNameArray = party;
        ahead += 20 * 60'000;
        HasBegun(service, run, {Uid()});
        Send(run);
        hand.Wait(0.1);
    }
    int runs = 0;
};

TEST_F(TowerTest, BoxesCanBeOpenedOnTheFloorsThatWereReached) {
    Enter();
    auto* panel = &Open<TowerNotification>();
    EXPECT_TRUE(panel->lockIamgeBtn->Owner()->IsActive());
    hand.Look("tower-new");
    user->unlockItemSet.insert(UnlockItem::Tower);
    panel->Hide();
    Climb(12, 7);
    panel = &Open<TowerNotification>();
    EXPECT_EQ(panel->myBestRecordText->text, "12层");
    hand.Look("tower");
    const int before = Balance(diamond);
    Press(*panel->levelItem[4].rewardBtn);  // floor 5 is the lowest in the list
    EXPECT_GT(Balance(diamond), before);
    hand.Look("tower-box");
    CloseRewards();
    const int after = Balance(diamond);
    Press(*panel->levelItem[4].rewardBtn);
    Press(*panel->levelItem[2].rewardBtn);
    EXPECT_EQ(Balance(diamond), after);
    Press(panel->modeBtn[1]);
    hand.Look("tower-rank");
    EXPECT_TRUE(panel->personalInfoGroup.Object()->IsActive());
    Press(panel->tapBtn[1]);
    EXPECT_FALSE(panel->personalInfoGroup.Object()->IsActive());
    hand.Look("tower-rank-none");
}

// The deep dark's page, with and without a run that was left.
TEST_F(TowerTest, ARunThatWasLeftIsContinuedOrGivenUp) {
    Enter();
    user->unlockItemSet.insert(UnlockItem::EndlessMap);
    bool isThere = false;
    deepDarkSave->exists = [&] { return isThere; };
    deepDarkSave->giveUp = [&] { isThere = false; };
    auto left = [&](const char* scene, int level) {
        isThere = true;
        PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::LastSpecialJoinRoomName, scene,
                                                         Uid());
        PlayerPrefsManager::SavePlayerPrefs<int>(PlayerPrefsKey::DeepDarkGameLevel, level, Uid());
        PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::DeepDarkGameTime, "00:12:31", Uid());
    };
    left("Pond", 3);
    auto* panel = &Open<NewDeepDarkNotification>(true);
    EXPECT_EQ(panel->startBtn->text, "开始战斗");
    hand.Look("dark-new");
    panel->Hide();
    left("DeepDark_007", 18);
    panel = &Open<NewDeepDarkNotification>(true);
    EXPECT_EQ(panel->startBtn->text, "载入存档");
    hand.Look("dark");
    Press(*panel->startBtn);
    hand.Look("dark-load");
    PressShown("deleteBtn");
    EXPECT_EQ(panel->startBtn->text, "载入存档") << "asks first";
    hand.Wait(0.5);
    Agree();
    EXPECT_EQ(panel->startBtn->text, "开始战斗");
    Press(*panel->showRewardBtn);
    hand.Look("dark-rewards");
}

}  // namespace
