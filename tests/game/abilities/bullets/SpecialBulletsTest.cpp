#include <gmock/gmock.h>

#include "game/abilities/bullets/BaseBulletMatrix.h"
#include "game/abilities/bullets/ChainBullet.h"
#include "game/abilities/bullets/ChainLightningBullet.h"
#include "game/abilities/bullets/SamaelIceAttBullet.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Bullets.h"
#include "tests/game/abilities/bullets/ShootingTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct SpecialBulletsTest : ShootingTest {
    template <class Kind>
    Kind* Fire(Cells row, const std::string& fields = "", const std::string& data = "") {
        row["BulletName"] = row["BulletName"].empty() ? "Special" : row["BulletName"];
        row.try_emplace("MoveSpeed", "0;0;0;0");
        LoadRows<BulletConfig>({row});
        AddTemplate("Special", Text(R"({{"parts": ["SerializeData", "LvTransform2D", ["FastPhysicsTrigger",
            {{"size": [4000, 4000]}}], ["{0}", {{{1}}}]], "data": [["BulletConfig", "Special"]{2}],
            "kids": [{{"n": "childBullet", "parts": ["LvTransform2D", ["FastPhysicsTrigger", {{"size": [1000, 400]}}]]}}]}})",
                                    TypeName<Kind>(), fields, data));
        return static_cast<Kind*>(Shoot("Special"));
    }
    static std::vector<int> Health(const std::vector<CharacterHealth*>& all) {
        std::vector<int> points;
        for (auto* health : all) points.push_back(health->curHP());
        return points;
    }
};

TEST_F(SpecialBulletsTest, AChainHoldsWhatIsNearButNotWhatBrokeFree) {
    std::vector<CharacterHealth*> slimes{&AddSlime({2, 0}), &AddSlime({0, 3}), &AddSlime({0, -5}),
                                         &AddSlime({9, 0})};
    PlayFor(FP::EN1);
    // Two beams, which find targets 6 units away and get 7 units long at most. A slime that got away isn't
    // held again. The beams get stronger for one second.
    auto* chain = Fire<ChainBullet>(
        {{"LiveTime", "3000"}, {"MoveSpeed", "1;0;0;0"}, {"MoveParam", "7;2;6000;7000;0;1;0;1000;1000;0"}});
    int hits = 0;
    chain->onChildHit = [&](FastPhysicsItem&, const LvVector2&, int) { hits++; };
    PlayFor(FP::Half);
    EXPECT_TRUE(chain->HasTarget());
    EXPECT_LT(slimes[0]->curHP(), 90);  // the second hit is the stronger one
    EXPECT_LT(slimes[1]->curHP(), 90);
    EXPECT_THAT(Health({slimes[2], slimes[3]}), ElementsAre(100, 100));
    EXPECT_EQ(hits, 4);

    InTick([&] { slimes[0]->lvTransform2D()->SetPosition({20, 0}); });
    PlayFor(FP::Half);
    EXPECT_LT(slimes[2]->curHP(), 100);  // the free beam holds another slime now
    const int left = slimes[0]->curHP();
    InTick([&] {
        slimes[0]->lvTransform2D()->SetPosition({1, 0});
        slimes[2]->lvTransform2D()->SetPosition({20, 0});
    });
    PlayFor(1);
    EXPECT_EQ(slimes[0]->curHP(), left);
    PlayFor(FP(2));
    EXPECT_FALSE(chain->Owner()->IsActive());
}

TEST_F(SpecialBulletsTest, ABeamGrowsToTwiceItsStrength) {
    CharacterHealth& slime = AddSlime({2, 0});
    PlayFor(FP::EN1);
    auto* chain = Fire<ChainBullet>(
        {{"LiveTime", "9000"}, {"MoveSpeed", "1;0;0;0"}, {"MoveParam", "7;1;6000;7000;0;0;0;2000;500;0"}});
    for (int i = 0; i < 4; i++) {
        PlayFor(FP::Half);
        InTick([&] { slime.SetCurHP(100); });
    }
    PlayFor(FP(3) * FP::EN1);
    EXPECT_EQ(slime.curHP(), 80);
    EXPECT_TRUE(chain->HasTarget());
}

TEST_F(SpecialBulletsTest, LightningLeapsToTheNearestThatItHasNotStruck) {
    std::vector<CharacterHealth*> slimes{&AddSlime({2, 0}), &AddSlime({4, 0}), &AddSlime({6, 0}),
                                         &AddSlime({8, 0})};
    PlayFor(FP::EN1);
    auto* lightning = Fire<ChainLightningBullet>(
        {{"LiveTime", "1000"}, {"PenetrateNum", "9"}, {"MoveParam", "0;3;5000;5000;0"}});
    int leaps = 0;
    lightning->onLeap = [&](FP) { leaps++; };
    PlayFor(FP::Half);
    EXPECT_THAT(Health(slimes), ElementsAre(90, 90, 90, 100));
    EXPECT_EQ(leaps, 3);
}

TEST_F(SpecialBulletsTest, IceHitsUntilItMelts) {
    CharacterHealth& slime = AddSlime({1, 0});
    PlayFor(FP::EN1);
    Fire<SamaelIceAttBullet>({{"LiveTime", "2000"}},
                             R"("beginHitTime": 200, "hitDeltaTime": 500, "destroyTime": 500)");
    PlayFor(FP::EN1);
    EXPECT_EQ(slime.curHP(), 100);
    PlayFor(FP(3));
    EXPECT_EQ(slime.curHP(), 70);  // after 0.2, 0.7 and 1.2 s
}

TEST_F(SpecialBulletsTest, AnAreaGivesItsBuffsToWhoeverStaysInIt) {
    LoadRows<BuffSkillConfig>(
        {{{"Id", "Slow"}, {"ClassName", "PropertyBuffSkill"}, {"Duration", "100000"}, {"AddSpeed", "-700"}}});
    PropertyHolder* slime = AddSlime({1, 0}).propertyHolder;
    auto go = [&](const LvVector2& place) {
        InTick([&] {
            slime->lvTransform2D()->SetPosition(place);
            slime->fastPhysicsItem->StaticItemRefreshPos();
        });
    };
    PlayFor(FP::EN1);
    const FP speed = slime->addSpeed;
    auto* area = Fire<BaseBulletMatrix>({{"LiveTime", "2000"}, {"Target", "0"}, {"BuffSkill", "Slow"}});
    PlayFor(FP::Half);
    EXPECT_LT(slime->addSpeed, speed);
    go({20, 0});
    PlayFor(FP::Half);
    EXPECT_EQ(slime->addSpeed, speed);
    go({1, 0});
    PlayFor(FP::Half);
    EXPECT_LT(slime->addSpeed, speed);
    PlayFor(1);
    EXPECT_FALSE(area->Owner()->IsActive());
    EXPECT_EQ(slime->addSpeed, speed);  // the buffs end with the area
}

// That also counts if the buff is shorter than the stay, or if another area has already given it.
TEST_F(SpecialBulletsTest, WhoeverStaysInAnAreaKeepsItsBuffs) {
    LoadRows<BuffSkillConfig>({{{"Id", "Slow"},
                                {"ClassName", "PropertyBuffSkill"},
                                {"Duration", "700"},
                                {"AddSpeed", "-700"},
                                {"BuffCanAddTotalNum", "1"}}});
    const PropertyHolder* slime = AddSlime({1, 0}).propertyHolder;
    PlayFor(FP::EN1);
    const FP speed = slime->addSpeed;
    Fire<BaseBulletMatrix>({{"LiveTime", "1500"}, {"Target", "0"}, {"BuffSkill", "Slow"}});
    PlayFor(1);
    Shoot("Special");
    int fast = 0;
    for (int tick = 0; tick < 25; tick++) {
        Play(1);
        fast += slime->addSpeed == speed;
    }
    EXPECT_LE(fast, 3);  // one tick between two buffs
    PlayFor(1);
    EXPECT_EQ(slime->addSpeed, speed);
}

TEST_F(SpecialBulletsTest, WhoeverIsRevivedInAnAreaGetsItsBuffs) {
    LoadRows<BuffSkillConfig>(
        {{{"Id", "Slow"}, {"ClassName", "PropertyBuffSkill"}, {"Duration", "100000"}, {"AddSpeed", "-700"}}});
    PropertyHolder* player = nullptr;
    InTick([&] {
        player = GameResourceManager::LoadSyncAndSyncInstantiate("^^Slime.prefab", {1, 0}, 0)
                     ->GetComponent<PropertyHolder>();
        player->customIndex = 2;
        player->Owner()->layer = int(LayerName::Camp_2);
    });
    PlayFor(FP::EN1);
    const FP speed = player->addSpeed;
    InTick([&] { player->DestroyProperty(true, false); });
    Fire<BaseBulletMatrix>({{"LiveTime", "9000"}, {"Target", "0"}, {"BuffSkill", "Slow"}});
    PlayFor(FP::Half);
    EXPECT_EQ(player->addSpeed, speed);
    InTick([&] { player->Reborn(true, true); });
    PlayFor(FP::Half);
    EXPECT_LT(player->addSpeed, speed);
}

TEST_F(SpecialBulletsTest, AnAreaFollowsItsTargetAndThenTheNextOne) {
    PropertyHolder *first = AddSlime({2, 0}).propertyHolder, *second = AddSlime({5, 0}).propertyHolder;
    PlayFor(FP::EN1);
    targetHolderIndex = first->index;
    auto* area = Fire<BaseBulletMatrix>({{"LiveTime", "9000"},
                                         {"IsFollowPlayer", "2"},
                                         {"IsChangeTargetWhenTargetDead", "4000;8000;8000;500"}});
    PlayFor(FP::EN1);
    EXPECT_EQ(area->lvTransform2D()->position(), first->pos());
    EXPECT_EQ(area->lvTransform2D()->Followed(), first->Owner());
    InTick([&] { first->DestroyPropertyImmediately(true, false); });
    PlayFor(FP(3) * FP::EN1);
    const FP onTheWay = area->lvTransform2D()->position().x;
    EXPECT_TRUE(onTheWay > 2 && onTheWay < 5);
    EXPECT_FALSE(area->lvTransform2D()->Followed());
    PlayFor(1);
    EXPECT_EQ(area->lvTransform2D()->position(), second->pos());
}

TEST_F(SpecialBulletsTest, SomeHeroesAreasLastLonger) {
    hero->addTimeDic[5] = {{1, 2}, {0, 5}};  // for its own areas, and for those of foes
    auto* lasting = Fire<BaseBulletMatrix>({{"LiveTime", "1000"}, {"Target", "0"}});
    PlayFor(FP(2));
    EXPECT_FALSE(lasting->isDestroy);
    PlayFor(1);
    EXPECT_TRUE(lasting->isDestroy);
}

TEST_F(SpecialBulletsTest, AnAreaMayEndSoonAfterItsFirstVisitor) {
    auto* trap = Fire<BaseBulletMatrix>({{"LiveTime", "9000"}, {"Target", "0"}}, "",
                                        R"(, ["HitPropertyDestroy", "500"], ["EndAnimTime", "300"])");
    int ends = 0;
    trap->onEndAnimation = [&] { ends++; };
    PlayFor(1);
    EXPECT_EQ(ends, 0);
    AddSlime({1, 0});
    PlayFor(FP(3) * FP::EN1);
    EXPECT_EQ(ends, 1);
    AddSlime({0, 1});
    PlayFor(FP(3) * FP::EN1);
    EXPECT_TRUE(trap->isDestroy);
}

}  // namespace
