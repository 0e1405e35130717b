#include <gmock/gmock.h>

#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/pack/BaseCard.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/EchoDream.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/Weapons.h"
#include "game/core/SceneName.h"
#include "game/level/flow/ProcessManager.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct TaskRulesTest : LevelTest {
    TaskRulesTest() {
        rows["Slime"] = *PropertyConfig::Instance->Get("Slime");
        other = Spawn("Slime");
        foe = Spawn("Slime");
        Be(GameType::LongMap, 0);
    }
    void Be(int gameType, int difficulty) {
        run.gameType = gameType;
        run.difficulty = difficulty;
    }
    // What a task has counted when `play` is over.
    template <class Util, class Play>
    int Count(int id, Play play, int before = 0) {
        const auto task = Util::GetTask(id);
        task->num = before;
        task->Init(hero->index);
        play();
        kinds = task->extraDataList;
        return task->num;
    }
    template <class Play>
    int Daily(int id, Play play, int before = 0) {
        return Count<DailyTaskUtil>(id, play, before);
    }
    template <class Play>
    int Achievement(int id, Play play, int before = 0) {
        return Count<AchievemenetTaskUtil>(id, play, before);
    }
    void Kill(int times, int type, PropertyHolder* killer = nullptr, std::vector<int> damage = {}) {
        PropertyConfigRow& row = rows["Slime"];
        row.CharacterType = type;
        foe->propertyConfigRow = &row;
        DamageParam hit;
        hit.damageType = damage;
        for (int i = 0; i < times; i++) CountedEvent::KillEnemy.Raise(killer ? killer : hero, foe, &hit);
    }
    void Combine() { CountedEvent::ActiveCardCombo.Raise(hero); }
    static void End(bool isWon) { CountedEvent::GameFinish.Raise(isWon); }
    void FindWeapon(const std::string& name, int rarity) {
        WeaponConfigRow row{};
        row.WeaponName = name;
        row.Rarity = rarity;
        BaseWeapon weapon;
        weapon.weaponRow = &row;
        CountedEvent::PickUpWeapon.Raise(hero, &weapon);
    }

    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    std::map<std::string, PropertyConfigRow> rows;
    PropertyHolder *other, *foe;
    std::vector<int> kinds;
};

TEST_F(TaskRulesTest, EveryTaskAndAchievementHasARule) {
    for (auto& row : DailyTaskConfig::Instance->rowList())
        EXPECT_TRUE(DailyTaskUtil::GetTask(row.ID)) << row.ID;
    for (auto& row : AchievementConfig::Instance->rowList())
        EXPECT_TRUE(AchievemenetTaskUtil::GetTask(row.ID)) << row.ID;
}

TEST_F(TaskRulesTest, KillsCountByKillerVictimAndWeapon) {
    enum { Normal, Elite, Boss };
    auto play = [&] {
        Kill(3, Normal, nullptr, {107, 151});
        Kill(2, Normal, other, {107});
        Kill(1, Elite);
        Kill(1, Boss, other, {151});
    };
    EXPECT_EQ(Daily(20004, play), 3);
    EXPECT_EQ(Daily(20005, play), 1);
    EXPECT_EQ(Achievement(10000, play), 1);
    EXPECT_EQ(Achievement(10003, play), 1);  // no matter who killed it
    EXPECT_EQ(Achievement(20000, play), 3);
    EXPECT_EQ(Achievement(50045, play), 1);

    rows["Slime"].ID = "Boss_Luhn";
    EXPECT_EQ(Achievement(10027, play), 0);
    Be(GameType::LongMap, 1);
    EXPECT_EQ(Achievement(10027, play), 1);
    rows["Slime"].CharacterBuffType = {1100};
    EXPECT_EQ(Achievement(10033, play), 0);
    Be(GameType::LongMap, 2);
    EXPECT_EQ(Achievement(10033, play), 1);
}

TEST_F(TaskRulesTest, CombinationsAndKillsAreCheckedAtTheEnd) {
    constexpr int boss = 2;
    const int task = 30013;
    EXPECT_EQ(Daily(task, [&] { Kill(2, boss), Combine(), Kill(1, boss); }), -10003);
    EXPECT_EQ(Daily(task, [&] { Combine(), Combine(), Kill(3, boss), End(false); }), 1);
    EXPECT_EQ(Daily(task, [&] { Kill(3, boss), End(true); }), -3);
    EXPECT_EQ(Daily(30012, [&] { Combine(), Kill(99, 0), End(true); }), -10099);
    EXPECT_EQ(Daily(
                  30012, [&] { End(true); }, -10100),
              1);
    EXPECT_EQ(Daily(30014, [&] { Combine(), End(false); }), 1);
    Be(GameType::Tower, 0);
    EXPECT_EQ(Daily(30014, [&] { Combine(), End(false); }), 0);
}

TEST_F(TaskRulesTest, RunsCountByHowTheyWereWon) {
    auto win = [] { End(true); };
    auto lose = [] { End(false); };
    EXPECT_THAT((std::vector{Daily(100001, lose), Daily(30005, lose), Daily(30005, win)}),
                ElementsAre(1, 0, 1));
    Be(GameType::LongMap, 2);
    EXPECT_THAT((std::vector{Daily(30037, win), Daily(30036, win)}), ElementsAre(1, 0));

    run.difficulty = 1;
    auto tiers = [&] {
        return std::vector{Achievement(10006, win), Achievement(10007, win), Achievement(10008, win)};
    };
    for (size_t factors = 0; factors < 7; factors++) {
        run.lightFactor.assign(factors, 607);
        EXPECT_THAT(tiers(), ElementsAre(factors < 3, factors == 3 || factors == 4, factors > 4)) << factors;
    }
    Be(GameType::LongMap, 3);
    run.chapterDifficulty = 2;
    EXPECT_THAT((std::vector{Achievement(10052, win), Achievement(10053, win)}), ElementsAre(0, 1));
    run.lightFactor.clear();

    // 419,980 ms are 420 s, and 420,000 are 421.
    const int ticks = (FP(420) / LockvaneManager::DeltaTime()).AsInt() - MyLockvaneManager::TrueTicks();
    run.totalGameTicks = ticks - 1;
    EXPECT_EQ(Achievement(40017, win), 1);
    run.totalGameTicks = ticks + 1;
    EXPECT_EQ(Achievement(40017, win), 0);
    run.totalGameTicks = 0;

    Be(GameType::DeepDark, 0);
    auto in = [](bool isWon, int time) {
        return [=] { End(isWon), CountedEvent::PlaerGameTime.Raise(time); };
    };
    EXPECT_EQ(Achievement(60006, in(true, 2'099'999)), 1);
    EXPECT_EQ(Achievement(60006, in(true, 2'100'000)), 0);
    EXPECT_EQ(Achievement(60006, in(false, 1)), 0);
}

TEST_F(TaskRulesTest, RoomsOfTheDreamAreCountedThroughItsLayers) {
    std::vector<Cells> layers;
    for (int layer = 1; layer <= 7; layer++)
        layers.push_back({{"NodeID", std::to_string(layer)}, {"LevelID", "1;2;3"}});
    LoadRows<EchoDreamNodeConfig>(layers);
    Be(GameType::EchoDream, 0);
    run.echoDreamCurrentNode = 7;
    auto endIn = [&](int room) { return [=, this] { run.level = room, End(false); }; };
    EXPECT_THAT((std::vector{Achievement(60015, endIn(1)), Achievement(60015, endIn(2))}), ElementsAre(0, 1));
}

TEST_F(TaskRulesTest, SpecialStagesCountOnceEach) {
    auto clear = [](std::vector<std::string> scenes) {
        return [=] {
            for (auto& scene : scenes) {
                SceneName::AfterSceneUnloaded(scene);
                CountedEvent::LevelPass.Raise();
            }
        };
    };
    EXPECT_EQ(Achievement(40003, clear({"SnowSeal", "SnowSeal", "Pond", "GrassLevers"})), 2);
    EXPECT_EQ(kinds.size(), 2);
}

TEST_F(TaskRulesTest, SomeTasksCountFoundWeaponsAndOthersForbidThem) {
    auto role = std::make_shared<MyRoleData>();
    role->role = "Bowman";
    run.playerRoleDataDic = {{1, role}};
    Be(GameType::LongMap, 1);
    auto find = [&](int rarity) {
        return [=, this] { FindWeapon("axe_009_plusWeapon", rarity), End(true); };
    };
    auto win = [] { End(true); };
    EXPECT_EQ(Achievement(10010, win), 1);
    EXPECT_EQ(Achievement(10010, find(0)), 1);  // the scene takes the weapon back
    PlayerDataSerializeUtil::Init();
    EXPECT_EQ(Achievement(10010, find(0)), -1);
    EXPECT_EQ(Achievement(10010, win, -1), -1);
    EXPECT_EQ(Achievement(10009, win), 0);  // this task is for another hero
    run.playerRoleDataDic.clear();

    EXPECT_THAT((std::vector{Daily(20013, find(1)), Daily(20013, find(2)), Daily(30004, find(1)),
                             Daily(30004, find(4))}),
                ElementsAre(1, 0, 0, 1));
    EXPECT_EQ(Achievement(40007, [&] { find(4)(), find(4)(); }), 1);
    EXPECT_THAT(kinds, ElementsAre(1));
}

TEST_F(TaskRulesTest, GoldPotionsAndWoundsAddUp) {
    auto spend = [&](int gold) {
        return [=, this] {
            CountedEvent::SpendGold.Raise(hero, gold), CountedEvent::SpendGold.Raise(other, 9), End(true);
        };
    };
    EXPECT_EQ(Daily(30006, spend(30)), 30);
    EXPECT_THAT((std::vector{Achievement(40009, spend(1500)), Achievement(40009, spend(1499))}),
                ElementsAre(1, -1499));
    auto hurt = [&](int damage) {
        return [=, this] { CountedEvent::PlayerBeHurt.Raise(hero, damage), End(true); };
    };
    EXPECT_THAT((std::vector{Achievement(10042, hurt(20)), Achievement(10042, hurt(21))}),
                ElementsAre(1, -21));
    for (auto [difficulty, id] : {std::pair(1, 10043), std::pair(2, 10044)}) {  // as their texts promise
        Be(GameType::LongMap, difficulty);
        const std::string target = AchievementConfig::Instance->Get(id)->Target_TxLocalize;
        const int most = std::stoi(target.substr(target.find_last_not_of("0123456789") + 1));
        EXPECT_THAT((std::vector{Achievement(id, hurt(most)), Achievement(id, hurt(most + 1))}),
                    ElementsAre(1, -most - 1));
    }
    Be(GameType::LongMap, 0);

    BottleConfigRow mona, wukong, blood;
    mona.ID = "TransformMonaBottle", wukong.ID = "TransformWukongBottle", blood.ID = "AddBloodBottle";
    EXPECT_EQ(Daily(30001,
                    [&] {
                        for (auto* row : {&mona, &mona, &blood, &wukong})
                            CountedEvent::UseBottle.Raise(hero, row);
                    }),
              3);
    EXPECT_THAT(kinds, ElementsAre(1, 5));
    EXPECT_EQ(Daily(20008,
                    [&] {
                        for (auto* id : {"AltarPay2", "RobotPay"})
                            CountedEvent::ConfirmPayTalk.Raise(hero, id);
                    }),
              1);
    hero->health->maxHP = 20, hero->health->maxShield = 5;
    auto strong = [] { CountedEvent::MapHPAndShield.Raise(), End(false); };
    EXPECT_EQ(Achievement(40018, strong), 2);
    hero->health->maxShield = 4;
    EXPECT_EQ(Achievement(40018, strong), 0);
}

}  // namespace
