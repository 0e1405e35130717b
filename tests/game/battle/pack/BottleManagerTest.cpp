#include "game/battle/pack/BottleManager.h"

#include "game/battle/Looks.h"
#include "game/config/tables/Weapons.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// Each potion shows an effect, which says what was drunk.
class BottleManagerTest : public BattleTest {
protected:
    BottleManagerTest() {
        LoadRows<PropertyConfig>({{{"ID", "Slime"}}});
        auto potion = [](const std::string& id, const std::string& levels,
                         const std::string& limit = "") -> Cells {
            return {{"ID", id},
                    {"ClassName", "UseSkillBottle"},
                    {"EffectArray", id},
                    {"ExtraSceneNum", levels},
                    {"UseLimit", limit}};
        };
        LoadRows<BottleConfig>({potion("Once", "", "1"), potion("Thrice", "3"), potion("Always", "-1"),
                                potion("Few", "2", "2"),
                                {{"ID", "Blood"},
                                 {"ClassName", "AddBaseStateBottle"},
                                 {"AddBlood", "0;30"},
                                 {"EffectArray", "Blood"}}});
        *Effects::show = [this](const std::string& name, const LvVector2&, BaseCloneData*, FP) {
            drunk += name + " ";
        };
        AddEntity("Slime");
        holder = Spawn("Slime");
    }
    ~BottleManagerTest() override { *Effects::show = nullptr; }

    std::string Drunk() { return std::exchange(drunk, ""); }
    std::string NextLevel() {
        const std::string text = bottles().Serialize();
        bottles() = {};
        bottles().Init(holder);
        bottles().DeSerialize(text);
        bottles().AutoUseBottle();
        return Drunk();
    }
    BottleManager& bottles() { return *holder->bottleManager; }

    PropertyHolder* holder;
    std::string drunk;
};

}  // namespace

TEST_F(BottleManagerTest, LastingPotionsActAgainInTheirOrder) {
    for (const char* name : {"Always", "Thrice", "Once", "Always", "Always", "None"}) {
        bottles().UseBottle(name, 1, false);
    }
    EXPECT_EQ(Drunk(), "Always Thrice Once Always Always ");
    EXPECT_EQ(bottles().Serialize(), "3^Always:-1|1|0;-1|2|2,Thrice:2|1|1");
    EXPECT_EQ(NextLevel(), "Always Thrice Always Always ");
    EXPECT_EQ(NextLevel(), "Always Thrice Always Always ");
    EXPECT_EQ(NextLevel(), "Always Always Always ");
    EXPECT_EQ(bottles().BottleCount("Always"), 3);
    bottles().RemoveBottle("Always", 2);
    EXPECT_EQ(bottles().Serialize(), "3^Always:-1|1|2");
    bottles().RemoveBottle("Always", -1);
    EXPECT_EQ(bottles().Serialize(), "3^");
}

TEST_F(BottleManagerTest, NobodyHoldsMoreThanTheLimit) {
    bottles().UseBottle("Few", 1, false);
    bottles().UseBottle("Few", 3, false);
    bottles().UseBottle("Few", 1, false);
    EXPECT_EQ(Drunk(), "Few Few ");
    EXPECT_EQ(bottles().BottleCount("Few"), 2);
    bottles().UseBottle("Once", 2, false);  // no limit counts for potions that aren't kept
    EXPECT_EQ(Drunk(), "Once Once ");
}

TEST_F(BottleManagerTest, ARewardLastsAsManyLevelsAsAFind) {
    bottles().UseInNextLevel("Thrice");
    EXPECT_EQ(Drunk(), "");
    for (const char* drunk : {"Thrice ", "Thrice ", "Thrice ", ""}) EXPECT_EQ(NextLevel(), drunk);
}

TEST_F(BottleManagerTest, APotionCanWaitForTheNextLevel) {
    bottles().UseInNextLevel("Once");
    EXPECT_EQ(Drunk(), "");
    EXPECT_EQ(NextLevel(), "Once ");
    EXPECT_EQ(NextLevel(), "");
}

TEST_F(BottleManagerTest, EntitiesWithoutHealthCanDrinkToo) {
    bottles().UseBottle("Blood", 1, false);
    EXPECT_EQ(Drunk(), "Blood ");
}
