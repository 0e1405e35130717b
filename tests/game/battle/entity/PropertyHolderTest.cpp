#include "game/battle/damage/Health.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/RunShops.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Skills.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

std::vector<std::string> events;

class PropertyHolderTest : public BattleTest {
protected:
    using Event = EventName::GameEvent;
    PropertyHolderTest() {
        LoadRows<PropertyConfig>({{{"ID", "Slime"}, {"BaseMoveSpeed", "5000"}, {"DodgeProbability", "300"}},
                                  {{"ID", "Rock"}, {"HolderType", "1"}},
                                  {{"ID", "Summon"}, {"LiveTime", "500"}, {"CorpsePersistTime", "100"}}});
        for (const char* name : {"Slime", "Rock", "Summon"}) AddEntity(name);
        events.clear();
        for (std::string_view name : {Event::OnCharacterCreate, Event::OnMonsterCharacterDead}) {
            EventDispatcher::Instance().AddListener(
                name, Listener<PropertyHolder*>([name](PropertyHolder* holder) {
                    events.push_back(Text("{0} {1}", name.substr(11), holder->index));
                }));
        }
        EventDispatcher::Instance().AddListener(Event::OnCharacterDestroy, Listener<int>([](int index) {
                                                    events.push_back(Text("Destroy {0}", index));
                                                }));
    }
    ~PropertyHolderTest() override {
        for (std::string_view name :
             {Event::OnCharacterCreate, Event::OnMonsterCharacterDead, Event::OnCharacterDestroy}) {
            EventDispatcher::Instance().ClearListener(name);
        }
    }
    PropertyManager& holders = *PropertyManager::Instance();
};

}  // namespace

TEST_F(PropertyHolderTest, IsFoundByIndexAndRowAsLongAsItIsThere) {
    PropertyHolder* first = Spawn("Slime");
    PropertyHolder* second = Spawn("Slime");
    EXPECT_EQ(first->index, 100);
    EXPECT_EQ(holders.GetHolder(101), second);
    EXPECT_EQ(holders.GetHolder("Slime"), first);
    EXPECT_EQ(holders.GetHolders("Slime").size(), 2u);
    EXPECT_EQ(ITargetHolder::Find(101), second);

    InTick([&] { first->Destroy(); });
    Play(1);
    EXPECT_EQ(holders.GetHolder("Slime"), second);
    EXPECT_FALSE(holders.ContainHolder(100));
    EXPECT_THROW(holders.AddHolder(101, first), std::exception);
    EXPECT_EQ(events,
              (std::vector<std::string>{"CharacterCreate 100", "CharacterCreate 101", "Destroy 100"}));
}

TEST_F(PropertyHolderTest, GetsAnotherNumberIfItsOwnIsTaken) {
    auto spawn = [this](int customIndex) {
        PropertyHolder* slime = nullptr;
        InTick([&] {
            slime = GameResourceManager::LoadSyncAndSyncInstantiate("^^Slime.prefab", {}, 0)
                        ->GetComponent<PropertyHolder>();
            slime->customIndex = customIndex;
        });
        return slime->index;
    };
    EXPECT_EQ(spawn(101), 101);
    EXPECT_EQ(spawn(101), 100);
    EXPECT_EQ(spawn(0), 102);
}

TEST_F(PropertyHolderTest, ComesFromItsPoolAsNew) {
    PropertyHolder* slime = Spawn("Slime");
    slime->ChangeAddSpeed(3);
    slime->ChangeAddScaleMul(1);
    slime->RefreshScale(true);
    slime->avoidDamageDic[7] = 1;
    EXPECT_EQ(slime->fastPhysicsItem->Size(), LvVector2(2, 2));
    InTick([&] { slime->Destroy(); });
    Play(1);
    EXPECT_EQ(Spawn("Slime"), slime);
    EXPECT_EQ(slime->index, 101);
    EXPECT_FALSE(slime->isDead());
    EXPECT_EQ(slime->addSpeed, FP());
    EXPECT_TRUE(slime->avoidDamageDic.empty());
    EXPECT_EQ(slime->fastPhysicsItem->Size(), LvVector2(1, 1));
}

TEST_F(PropertyHolderTest, DiesOnceAndLeavesACorpseForAWhile) {
    PropertyHolder* slime = Spawn("Slime");
    int told = 0;
    slime->onDestroy = [&told] { told++; };
    InTick([&] {
        slime->DestroyProperty(true, false);
        slime->DestroyProperty(true, false);
        slime->Reborn(false, true);
        EXPECT_FALSE(slime->isDead());
        slime->DestroyProperty(true, false);
    });
    EXPECT_TRUE(slime->isDead());
    EXPECT_EQ(told, 1);
    slime->Reborn(false, true);  // too late: its end has been told
    EXPECT_TRUE(slime->isDead());
    PlayFor(2);
    EXPECT_TRUE(holders.ContainHolder(100));
    PlayFor(1);
    EXPECT_FALSE(holders.ContainHolder(100));
    EXPECT_EQ(told, 1);
    EXPECT_EQ(events, (std::vector<std::string>{"CharacterCreate 100", "MonsterCharacterDead 100",
                                                "MonsterCharacterDead 100", "Destroy 100"}));
}

TEST_F(PropertyHolderTest, ASummonLivesForItsTime) {
    Spawn("Summon");
    PlayFor(FP::Half);
    EXPECT_TRUE(holders.GetHolder(100)->isDead());
    PlayFor(FP::EN1);
    EXPECT_FALSE(holders.ContainHolder(100));
}

// It lives for its time once more, not for ever.
TEST_F(PropertyHolderTest, ARevivedSummonLivesForItsTime) {
    PropertyHolder* summon = Spawn("Summon");
    InTick([&] {
        summon->DestroyProperty(false, false);
        summon->Reborn(false, true);
    });
    PlayFor(FP(4) * FP::EN1);
    EXPECT_FALSE(summon->isDead());
    PlayFor(FP(3) * FP::EN1);
    EXPECT_FALSE(holders.ContainHolder(100));
}

class ShapesTest : public PropertyHolderTest {
protected:
    ShapesTest() {
        LoadRows<PropertyConfig>({{{"ID", "Shifter"}, {"BaseMoveSpeed", "5000"}, {"Strength", "100"}},
                                  {{"ID", "Bear"}, {"BaseMoveSpeed", "2000"}, {"Strength", "300"}}});
        LoadRows<PrefabInitConfig>({{{"ID", "Bear"}, {"Value1", "Bear"}}});
        AddEntity("Shifter", R"("CharacterHealth", "BaseAIController",)");
        slime = Spawn("Shifter");
        Play(30);
    }
    void BecomeBear(int slot) {
        skill.TransformPath = "Bear";
        skill.TransformType = slot;
        auto shape = std::make_unique<TransformRowData>(&skill);
        InTick([&] {
            for (ITransform* part : slime->shapes->transformComponentArray()) part->Transform(*shape, true);
        });
        slime->shapes->transformRowDataArray[slot] = std::move(shape);
    }
    int Speed() const { return LvMath::Round(slime->GetSpeed()).AsInt(); }
    bool TakesWeapons() const { return slime->pickUpLayerMask >> static_cast<int>(LayerName::Equipment) & 1; }

    SkillConfigRow skill{};
    PropertyHolder* slime;
};

TEST_F(ShapesTest, ADeathInAShortShapeEndsBoth) {
    EXPECT_TRUE(TakesWeapons());
    BecomeBear(1);
    EXPECT_EQ(Speed(), 2);
    EXPECT_FALSE(TakesWeapons());
    InTick([&] { slime->DestroyProperty(false, false); });
    EXPECT_TRUE(slime->isDead());
    EXPECT_EQ(slime->shapes->curTransformIndex(), -1);
    EXPECT_EQ(Speed(), 5);
    EXPECT_TRUE(TakesWeapons());
}

TEST_F(ShapesTest, ADeathInALongShapeIsFinalOnlyWithoutHealth) {
    for (bool isHealed : {true, false}) {
        BecomeBear(0);
        InTick([&] { slime->DestroyProperty(false, false); });
        EXPECT_TRUE(slime->isDead());
        PlayFor(FP(19) * FP::EN1);
        EXPECT_TRUE(slime->isDead());
        PlayFor(FP::EN1);
        EXPECT_FALSE(slime->isDead());
        EXPECT_EQ(Speed(), 5);
        if (!isHealed) slime->health->SetCurHP(0);
        PlayFor(FP::Half);
        EXPECT_EQ(slime->isDead(), !isHealed);
    }
}

// If its death ended the shape a second time, later changes would be lost.
TEST_F(ShapesTest, AShapeEndsOnce) {
    BecomeBear(0);
    InTick([&] { slime->DestroyProperty(false, false); });
    InTick([&] {
        slime->Reborn(false, true);
        slime->shapes->ResetTransform(0);
        slime->health->SetCurHP(7);
    });
    PlayFor(3);
    EXPECT_EQ(slime->health->curHP(), 7);
}

TEST_F(ShapesTest, AfterADeathInTheSecondShapeItComesBackInItsOwn) {
    BecomeBear(2);
    InTick([&] { slime->DestroyProperty(false, false); });
    PlayFor(3);
    EXPECT_EQ(Spawn("Shifter"), slime);
    EXPECT_EQ(slime->shapes->curTransformIndex(), -1);
    EXPECT_TRUE(slime->baseBehaviourTree);  // it keeps its tree
}

TEST_F(ShapesTest, OnlyAShapeThatStaysTakesItsHealthAlong) {
    PlayerDataSerializeUtil::Init();
    BuffSkillConfigRow potion{};
    potion.TransformPath = "Bear";
    for (int duration : {-1, 12000}) {
        potion.Duration = duration;
        InTick([&] { slime->shapes->TakeShape(std::make_unique<TransformRowData>(&potion)); });
        slime->health->SetCurHP(7);
        CarriedData carried;
        slime->health->Serialize(carried);
        EXPECT_EQ(carried[SerializeKey::TransformCharacterHealthCurHp], duration == -1 ? "7" : "");
        EXPECT_EQ(carried[SerializeKey::CharacterHealthCurHp], "100");
    }
}

TEST_F(ShapesTest, HealthGivenToAShapeChangesItsOwnToo) {
    BuffSkillConfigRow potion{};
    potion.TransformPath = "Bear";
    struct Gift {
        int most, isGlass, left;
    };
    for (const Gift& gift : {Gift{-30, 0, 70}, {20, 0, 90}, {0, 1, 1}}) {  // one after the other
        InTick([&] { slime->shapes->TakeShape(std::make_unique<TransformRowData>(&potion)); });
        slime->health->specialBloodTypeNum = gift.isGlass;
        slime->health->ChangeHPMax(gift.most);
        InTick([&] { slime->shapes->ResetTransform(0); });
        EXPECT_EQ(slime->health->curHP(), gift.left);
        EXPECT_EQ(slime->health->maxHP, gift.left);
    }
}

TEST_F(PropertyHolderTest, SpeedAndDodgeKeepToTheirLimits) {
    PropertyHolder& slime = *Spawn("Slime");
    PropertyHolder& rock = *Spawn("Rock");
    auto speedWith = [](PropertyHolder& holder, int added) {
        holder.addSpeed = added;
        return LvMath::Round(holder.GetSpeed()).AsInt();
    };
    EXPECT_EQ(speedWith(slime, 4), 9);
    EXPECT_EQ(speedWith(slime, 100), 20);
    EXPECT_EQ(speedWith(slime, -1000), 0);
    EXPECT_EQ(speedWith(rock, -3), 0);
    EXPECT_EQ(speedWith(rock, 3), 3);
    slime.addSpeed = -1001;
    rock.isUseFollowHolderIndexSpeed = true;
    EXPECT_EQ(slime.GetSpeed(), FP());
    slime.ChangeAddDodgeProbaility(100);
    EXPECT_EQ(slime.GetDodgeProbaility(), 400);
    slime.ChangeAddDodgeProbaility(200);
    EXPECT_EQ(slime.GetDodgeProbaility(), 500);
}

TEST_F(PropertyHolderTest, HitsGrowWithTheirTypes) {
    PropertyHolder& slime = *Spawn("Slime");
    slime.attack = 3;
    slime.addDamage = 10;
    slime.addDamgeMul = 200;
    slime.addDamageMulDamageTypeDic[2] = 300;
    slime.addDamageByDamageTypeDic[1] = 7;
    auto bonus = [&](std::vector<int> types) {
        return slime.GetDamageInternal(101, types, CauseDamageType{}, nullptr);
    };
    EXPECT_EQ(bonus({}), 13 + 20);
    EXPECT_EQ(bonus({2, 5}), 13 + 51);
    EXPECT_EQ(bonus({1, 2}), 13 + 51 + 7);
    slime.addDamgeMul = 9000;
    EXPECT_EQ(bonus({}), 13 + 505);
}

TEST_F(PropertyHolderTest, ShopsTakeFlatDiscountsFirst) {
    PropertyHolder& slime = *Spawn("Slime");
    CheapConfigRow flat, share, ofWeapons;
    share.ReduceNum = 200;
    ofWeapons.Type = {0};
    ofWeapons.ReduceNum = 50;
    ICheapReduce buff;
    buff.cheap0ConfigList = {&flat, &ofWeapons};
    buff.cheap1ConfigList = {&share};
    slime.cheapReduce0List = slime.cheapReduce1List = {&buff};
    struct {
        int type, flat, price, flatTotal, shareTotal;
    } cases[] = {{1, 30, 56, 30, 200}, {0, 30, 16, 80, 200}, {1, 150, 1, 150, 0}};
    for (auto& one : cases) {
        flat.ReduceNum = one.flat;
        int flatTotal, shareTotal;
        EXPECT_EQ(slime.ReduceNum(one.type, 100, flatTotal, shareTotal), one.price);
        EXPECT_EQ(flatTotal, one.flatTotal);
        EXPECT_EQ(shareTotal, one.shareTotal);
    }
}

TEST_F(PropertyHolderTest, TakesItsPurseAlong) {
    PlayerDataSerializeUtil::Init();
    PropertyHolder& slime = *Spawn("Slime");
    PropertyHolder& next = *Spawn("Slime");
    slime.SetMoney(5);  // it has no purse
    EXPECT_EQ(slime.money(), 0);
    slime.moneyData = std::make_unique<HolderMoneyData>();
    next.moneyData = std::make_unique<HolderMoneyData>();
    slime.SetMoney(12);
    slime.SetStar(3);
    slime.materialDic = {{7, 3}, {9, 1}};
    slime.cloneScaleMul = FP::Half;

    CarriedData data;
    slime.Serialize(data);
    EXPECT_EQ(data[SerializeKey::PropertyMaterial], "7%3^9%1");
    EXPECT_EQ(data[SerializeKey::HolderScaleMul], "2147483648");
    next.DeSerialize(data);
    EXPECT_EQ(next.moneyData->ToString(), "12_3_0_0_0_0");
    EXPECT_EQ(next.materialDic, slime.materialDic);
    EXPECT_EQ(next.addScaleMul, FP::Half);
}
