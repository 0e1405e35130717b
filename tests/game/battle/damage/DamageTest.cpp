#include "game/battle/damage/CastDamage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Skills.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

class DamageTest : public BattleTest {
protected:
    DamageTest() {
        LoadRows<PropertyConfig>(
            {{{"ID", "Hero"}, {"Strength", "20"}, {"Shield", "3"}, {"ShieldRecover", "500"}},
             {{"ID", "Slime"}, {"Strength", "30"}}});
        AddEntity("Hero", R"("CharacterHealth", )");
        AddEntity("Slime", R"("CharacterHealth", )");
        hero = Spawn("Hero")->health;
        slime = Spawn("Slime", {2, 0})->health;
        PlayFor(FP::EN1);
    }
    void Hit(BaseHealth& health, int damage, int ofMaxHP = 0) {
        DamageParam param;
        param.damageMin = param.damageMax = damage;
        param.damageMaxHp = ofMaxHP;
        param.holderIndex = hero->propertyHolder->index;
        InTick([&, param] { health.Damage(param); });
    }
    CharacterHealth *hero, *slime;
};

TEST_F(DamageTest, AShieldSwallowsAWholeHitAndComesBack) {
    EXPECT_EQ(hero->curShield(), 3);
    Hit(*hero, 10);
    EXPECT_EQ(hero->curShield(), 0);
    EXPECT_EQ(hero->curHP(), 20);
    Hit(*hero, 5);
    EXPECT_EQ(hero->curHP(), 15);

    PlayFor(FP(24) / 10);
    EXPECT_EQ(hero->curShield(), 0);
    PlayFor(FP::EN1 * 2);
    EXPECT_EQ(hero->curShield(), 1);
    PlayFor(2);
    EXPECT_EQ(hero->curShield(), 3);
}

TEST_F(DamageTest, ANegativeHitHurtsAndNoneDoesNot) {
    int told = 0;
    slime->onHurt.Add(Listener<DamageParam, int>([&](const DamageParam&, int) { told++; }));
    Hit(*slime, 0);
    EXPECT_EQ(slime->curHP(), 30);
    slime->propertyHolder->addReduceDamagePercent = 2;
    Hit(*slime, 10, 500);
    EXPECT_EQ(slime->curHP(), 28);  // one point from the hit, one from the share of its health
    slime->propertyHolder->avoidDamageDic[7] = 1;
    EXPECT_EQ(told, 2);
}

TEST_F(DamageTest, AHigherMaximumHealsUnlessItComesBackByItself) {
    InTick([&] {
        Hit(*slime, 0);
        slime->SetCurHP(10);
        slime->ChangeHPMax(5);
        EXPECT_EQ(slime->curHP(), 15);
        slime->ChangeHPMax(-25);
        EXPECT_EQ(slime->curHP(), 10);
        slime->AddHP(0, 100);
        EXPECT_EQ(slime->curHP(), 10);

        slime->specialBloodTypeNum = 1;
        slime->ChangeHPMax(20);
        slime->ChangeShieldMax(0);
        EXPECT_EQ(slime->maxHP, 1);
        EXPECT_EQ(slime->maxShield, 29);
    });
}

TEST_F(DamageTest, AnAreaHitsEnemiesOnceAndPushesThem) {
    LoadRows<SkillConfig>({{{"Id", "Blow"},
                            {"Damage", "200;10;10"},
                            {"BeatBackSpeed", "3000"},
                            {"BeHitSpecialTime", "1;500"}}});
    auto damage = CastDamage::Create(2);
    damage->InitConfig(*SkillConfig::Instance->Get("Blow"));
    PropertyHolder* attacker = hero->propertyHolder;
    attacker->Owner()->layer = int(LayerName::Camp_1);
    slime->Owner()->layer = int(LayerName::Camp_2);
    attacker->RefreshLayerMask();

    auto circle = [](PropertyHolder* holder) {
        return FastPhysicsCastItemParamData1{holder->pos(), 3, 0, 0, -1};
    };
    auto mask = [](PropertyHolder* holder) -> const IAttackLayerMask* { return holder; };
    InTick([&] { damage->Damage(attacker->index, circle, mask, nullptr); });
    EXPECT_EQ(slime->curHP(), 30);
    PlayFor(FP::EN1 * 3);
    EXPECT_EQ(slime->curHP(), 20);
    EXPECT_EQ(hero->curHP(), 20);
    EXPECT_FALSE(slime->propertyHolder->stateManager->CanMove());

    // An attacker who dies before the blow hits does no damage.
    InTick([&] { damage->Damage(attacker->index, circle, mask, nullptr); });
    InTick([&] { attacker->Destroy(); });
    PlayFor(FP::EN1 * 3);
    EXPECT_EQ(slime->curHP(), 20);
}

TEST_F(DamageTest, AWallMayCountHitsAndEndsInTime) {
    LoadRows<StaticSceneObjConfig>(
        {{{"ID", "box"}, {"HurtType", "1"}, {"MaxHp", "2"}, {"LiveTime", "-1"}, {"CanHurtDamageType", "4"}},
         {{"ID", "bubble"}, {"MaxHp", "9"}, {"LiveTime", "500"}}});
    for (const char* name : {"box", "bubble"}) {
        AddTemplate(name,
                    Text(R"({{"parts": ["SerializeData", "LvTransform2D", "FastPhysicsItem", "WallHealth"],
            "data": [["StaticSceneObjConfig", "{0}"]]}})",
                         name));
    }
    SceneObject *box = nullptr, *bubble = nullptr;
    InTick([&] {
        box = GameResourceManager::LoadSyncAndSyncInstantiate("^^box.prefab", {5, 5}, 0);
        bubble = GameResourceManager::LoadSyncAndSyncInstantiate("^^bubble.prefab", {6, 5}, 0);
    });
    PlayFor(FP::EN1);
    Ref<WallHealth> wall = box->GetComponent<WallHealth>();
    DamageParam param;
    auto hit = [&] { InTick([&] { wall->Damage(param); }); };
    hit();
    EXPECT_EQ(wall->curHP(), 2);
    param.damageType = {4};
    hit();
    EXPECT_EQ(wall->curHP(), 1);
    hit();
    Ref<SceneObject> other = bubble;
    PlayFor(FP::Half);
    EXPECT_FALSE(wall);
    EXPECT_FALSE(other);
}

}  // namespace
