#include "game/battle/entity/PropertyHolder.h"
#include "game/level/tasks/DailyTaskManager.h"

#include <gmock/gmock.h>

#include "engine/base/InTick.h"
#include "engine/base/Protocol16.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int killNormal = 20004, spendGold = 30006, redWeapons = 40007;

// What a player's client reports: "20004 2", followed by the kinds.
std::vector<std::string> Counts(const DailyTaskManager& manager, int player = 1) {
    std::vector<std::string> texts;
    for (auto& task : manager.GetDailyTask(player)) {
        std::string text = Text("{0} {1}", task.taskId, task.num);
        for (int kind : task.extraData) text += Text(" {0}", kind);
        texts.push_back(text);
    }
    return texts;
}

struct TaskRunTest : RunTest {
    TaskRunTest() {
        AddStage("Stage_01", R"(["NextScene", "Stage_02"])");
        AddStage("Stage_02", "");
    }
    static std::vector<std::string> Daily() { return Counts(*ProcessManager::Instance()->dailyTaskManager); }
    static std::vector<std::string> Achievements() {
        return Counts(*ProcessManager::Instance()->achievementTaskManager);
    }
};

TEST_F(TaskRunTest, CountsGoAlongWithTheRunEvenIfItIsContinuedLater) {
    run->playerDailyTaskDic[1] = {1, killNormal, 2, 99999, 7, 1, spendGold, 1, 30011};
    run->playerAchievemenetTaskDic[1] = {3, redWeapons, 4, 5, 1, 10000};
    run->playerDailyTaskDic[9] = {1, killNormal};  // this player has gone
    Enter("Stage_01");
    InTick([] { Hero().SetMoney(50); });
    InTick([] { Hero().SetMoney(20); });
    Kill(Spawn({3, 0}), 1);
    Kill(Spawn({3, 0}), 0);  // nobody has killed this one
    InTick([] { CountedEvent::ActiveCard.Raise(&Hero()); });
    EXPECT_THAT(Daily(), ElementsAre("20004 1", "30006 30", "30011 0"));
    EXPECT_THAT(Achievements(), ElementsAre("40007 0 4 5", "10000 0"));
    std::string told;
    const int hook = Log::AddHook([&](Log::Level, const std::string& line) { told = line; });
    ProcessManager::Instance()->achievementTaskManager->DebugData();
    Log::RemoveHook(hook);
    EXPECT_EQ(told, "1\n\t40007 0\n\t\tcount:2\n\t\t4\n\t\t5\n\t10000 0\n\t\tcount:0\n");

    const int listeners = EventDispatcher::Instance().CountListeners();
    InTick([] { TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::Portal); });
    WaitFor("Stage_02");
    EXPECT_EQ(EventDispatcher::Instance().CountListeners(), listeners);
    const std::vector<uint8_t> saved = run->Serialize();
    for (int times = 0; times < 2; times++) {  // a game killed in the middle plays this level again
        Kill(Spawn({3, 0}), 1);
        InTick([] {
            for (int i = 0; i < 4; i++) CountedEvent::ActiveCard.Raise(&Hero());
        });
        EXPECT_THAT(Daily(), ElementsAre("20004 2", "30006 30", "30011 0"));
        if (times == 1) break;
        run->ClearData();
        run->Deserialize(saved);
        Enter("Stage_02");
    }
    EXPECT_THAT(Achievements(), ElementsAre("40007 0 4 5", "10000 0"));
    EXPECT_THAT(Counts(*ProcessManager::Instance()->dailyTaskManager, 9), ElementsAre("20004 0"));
    EXPECT_THAT(Counts(*ProcessManager::Instance()->dailyTaskManager, 8), IsEmpty());

    InTick([] { ProcessManager::EndRun(false); });
    EXPECT_THAT(Daily(), ElementsAre("20004 2", "30006 30", "30011 1"));
}

// One client stores the counts of all players for the next scene.
TEST_F(RunOfTwo, CardsOfOtherPlayersCountOnEveryClient) {
    AddStage("Stage_01", "");
    LoadRows<CardConfig>({{{"ID", "Old"}}, {{"ID", "New"}}});
    for (int player : {1, 2}) run->playerDailyTaskDic[player] = {1, 20002, 1, 20010};
    run->playerDataDic[2][SerializeKey::EquipmentManagerPickUpCard] = "Old";  // found in an earlier level
    Enter("Stage_01");
    EquipmentManager& pack = *Player(2).equipmentManager;
    EXPECT_EQ(pack.PickUpCardNum(), 1);
    const CardConfigRow* card = CardConfig::Instance->Get("New");
    {
        vobrk::InTick tick;
        pack.PickUpPickUpCard(card, false);
        pack.PickUpCardPackageCard(card);
    }
    const DailyTaskManager& tasks = *ProcessManager::Instance()->dailyTaskManager;
    EXPECT_THAT(Counts(tasks, 1), ElementsAre("20002 0", "20010 0"));
    EXPECT_THAT(Counts(tasks, 2), ElementsAre("20002 1", "20010 1"));
}

// Both lists come from other players.
TEST_F(TaskRunTest, InvalidListsEndAtTheirFirstMistake) {
    const struct {
        RoomState::Ints list;
        std::vector<std::string> counts;
    } cases[] = {
        {{1, killNormal, 0, 0, 0}, {"20004 0"}},
        {{1, killNormal, -1, spendGold}, {"20004 0"}},
        {{1, killNormal, 2147483647, spendGold, 1}, {"20004 0"}},
        {{1, killNormal, 1, killNormal, 1}, {"20004 0"}},
        {{1}, {}},
    };
    for (auto& [list, counts] : cases) {
        run->playerDailyTaskDic[1] = list;
        EXPECT_EQ(Counts(DailyTaskManager()), counts);
    }

    StreamBuffer bytes;
    for (int number :
         {2147483647, 1, 2147483647, 99999, 3, 1, 8, killNormal, -3, 0, spendGold, 4, 2147483647})
        Protocol16::SerializeInteger(bytes, number);
    run->customSerializeDic[CustomSerializeName::DailyTaskManager] = bytes.ToArray();
    DailyTaskManager cut;
    EXPECT_EQ(Counts(cut).at(0), "20004 0");
    StreamBuffer written(cut.Serialize());
    written.SetPosition(16);
    EXPECT_EQ(Protocol16::DeserializeInteger(written), -3);  // counts below 0 are kept, too
}

}  // namespace
