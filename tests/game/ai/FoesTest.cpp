#include <gmock/gmock.h>

#include "game/battle/control/BaseAIController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/tables/Spawns.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/GameTables.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// A room with a wall through its middle, open at the lower end: x from 0 to 20, y from 0 to 10.
struct Room : GameTables {
    Room() {
        const std::vector<std::string> rows{
            "####################", "#.........#........#", "#.........#........#", "#.........#........#",
            "#.........#........#", "#.........#........#", "#.........#........#", "#..................#",
            "#..................#", "####################"};
        std::string grid, walls;
        for (size_t y = 0; y < rows.size(); y++) {
            grid += Text("{0}\"{1}\"", y == 0 ? "" : ", ", rows[y]);
            for (size_t x = 0; x < rows[y].size(); x++) {
                if (rows[y][x] != '#') continue;
                walls += Text(R"({0}{{"at": [{1}, {2}], "parts": ["LvTransform2D", "LvBoxCollider2D"]}})",
                              walls.empty() ? "" : ", ", x * 1000 + 500, (rows.size() - y) * 1000 - 500);
            }
        }
        World::Instantiate(std::make_shared<Template>(
            "Field",
            Text(R"({{"parts": [["AstarFindNode", {{"origin": [0, 0], "rows": [{0}]}}]], "kids": [{1}]}})",
                 grid, walls)));
    }
};

// The chapter's foes, with their own rows.
struct FoesTest : Room, BattleTest {
    PropertyHolder* Add(const char* foe, const LvVector2& place, CampName camp = CampName::Camp_2) {
        SceneObject* made = nullptr;
        InTick([&] {
            made = GameResourceManager::LoadSyncAndSyncInstantiate(foe, place, 0);
            CampManager::SetSelfCamp(made, static_cast<int>(camp));
        });
        return made->GetComponent<PropertyHolder>();
    }
    void Idle(PropertyHolder& holder) {
        PlayFor(1);  // until it has appeared
        InTick([&] { holder.aiController->SetAITree(""); });
    }
    // Adds somebody on the heroes' side who does nothing.
    PropertyHolder* AddVictim(const LvVector2& place) {
        PropertyHolder* victim = Add("Goblin", place, CampName::Camp_1);
        Idle(*victim);
        return victim;
    }
    static double Distance(const PropertyHolder* a, const PropertyHolder* b) {
        return LvVector2::Distance(a->pos(), b->pos()).AsDouble();
    }
};

TEST_F(FoesTest, EveryTreeCanBeRead) {
    int trees = 0;
    for (const auto& file : std::filesystem::directory_iterator("content/battle/trees")) {
        if (file.path().extension() != ".asset") continue;
        EXPECT_TRUE(AssetPackage::Default().Load<BehaviorTreeAsset>("^^" + file.path().filename().string()));
        trees++;
    }
    EXPECT_GT(trees, 0);
}

TEST_F(FoesTest, AGoblinWalksAroundTheWallAndStrikes) {
    PropertyHolder* victim = AddVictim({14, 7});
    PropertyHolder* goblin = Add("Goblin", {7, 7});
    PlayFor(2);
    EXPECT_LT(goblin->pos().y, 6);  // on its way to the gap
    PlayFor(6);
    EXPECT_LT(Distance(goblin, victim), 2);
    EXPECT_LT(victim->health->curHP(), victim->health->maxHP);
    EXPECT_EQ(goblin->health->curHP(), goblin->health->maxHP);
}

TEST_F(FoesTest, FoesOfASpawnerWalkToTheirPlaceFirst) {
    LoadRows<AIBornConfig>({{{"ID", "Guards"},
                             {"LifeTime", "100"},
                             {"Interval", "1000"},
                             {"AIPrefabName", "Goblin"},
                             {"Probability", "100"}}});
    AddTemplate("Spawner",
                R"({"parts": ["BuilderCreateSerializeData", "LvFollowTransform2D",
        "AIBornItem"], "data": [["AIBornConfig", "Guards"]],
        "kids": [{"n": "MovePos", "at": [0, 6000], "parts": ["LvFollowTransform2D"]}]})");
    InTick([] { GameResourceManager::LoadSyncAndSyncInstantiate("^^Spawner.prefab", {3, 2}, 0); });
    PlayFor(5);
    PropertyHolder* goblin = PropertyManager::Instance()->GetHolder("Goblin");
    ASSERT_TRUE(goblin);
    EXPECT_GT(goblin->pos().y, 7);
    PropertyHolder* victim = AddVictim({7, 8});
    PlayFor(5);
    EXPECT_LT(Distance(goblin, victim), 2);  // by then it follows its own tree
}

// At its post it sees eight units far. If it is hit from farther away, it still knows by whom, and tells its
// friends.
TEST_F(FoesTest, AGuardAtItsPostCallsThoseWhoSeeNobody) {
    const PropertyHolder* victim = AddVictim({2, 8});
    auto post = [&](const char* foe, const LvVector2& place, const char* tree) {
        PropertyHolder* holder = Add(foe, place);
        InTick([&] { holder->aiController->SetAITree(tree); });
        return holder;
    };
    PropertyHolder* guard = post("Guard", {11, 8}, "^^GuardPost.asset");
    const PropertyHolder* archer = post("Archer", {16, 8}, "^^Post.asset");
    PlayFor(3);
    EXPECT_EQ(guard->GetTarget(), nullptr);
    EXPECT_NEAR(archer->pos().x.AsDouble(), 16, 0.5);
    guard->baseBehaviourTree->damageHolderIndex = victim->index;
    guard->baseBehaviourTree->damageTime = LockvaneManager::Time();
    PlayFor(1);
    EXPECT_EQ(guard->GetTarget(), victim);
    EXPECT_EQ(archer->GetTarget(), victim);
}

TEST_F(FoesTest, AWolfFightsOnWithoutItsRider) {
    const PropertyHolder* victim = AddVictim({5, 5});
    const int wolf = Add("WolfRider", {8, 5})->index;
    auto strike = [wolf] {
        DamageParam blow;
        blow.damageMin = blow.damageMax = 1000;
        CharacterHealth& health = *PropertyManager::Instance()->GetHolder(wolf)->health;
        health.SetCurShield(0);
        health.Damage(blow);
    };
    PlayFor(1);
    InTick(strike);
    EXPECT_TRUE(PropertyManager::Instance()->GetHolder(wolf)->isDead());
    PlayFor(3);
    const int health = victim->health->curHP();
    PlayFor(3);
    EXPECT_LT(victim->health->curHP(), health);
    InTick(strike);
    PlayFor(4);
    EXPECT_FALSE(PropertyManager::Instance()->ContainHolder(wolf));
}

TEST_F(FoesTest, EachWayOfMovingLeadsWhereItShould) {
    struct Case {
        const char* tree;
        LvVector2 place;
        double nearly = 1;  // ways end in the middle of a cell
    };
    const LvVector2 start{5, 2}, master{14, 7}, behind{12, 7};
    const Case cases[] = {
        {R"(["MoveToTargetPosition", {"isSetTartgetPosition": true, "x": 14000, "y": 2000}])", {14, 2}},
        {R"(["MoveToTargetPosition", {"isSetTartgetPosition": true, "x": 14000, "isStaticY": true}])",
         {14, 2}},
        {R"(["MoveToTarget", {"isAbsoluteOffset": true, "offsetX": 2000, "offsetY": -2000}])", {16, 5}},
        {R"(["MoveToTarget", {"sharePath": true, "isSync": true, "isAbsoluteOffset": true, "offsetX": -2000}])",
         behind},
        {R"(["MoveToTargetRandomPath2", {"isAbsoluteOffset": true, "offsetX": -2000}])", behind},
        {R"(["FollowTarget", {"radius": 1000}])", master, 2.5},
        {R"(["FollowTargetRealTime", {}])", {10, 5}, 2},  // the wall is in its way
        {R"(["PetMoveTo", {}])", behind},
        {R"(["PetMoveTo2", {}])", behind},
        {R"(["Sequence", {}, ["FrequencyTask", {"index": 1},
            ["MoveToTargetPosition", {"isSetTartgetPosition": true, "x": 8000, "y": 2000}], ["RunningAction", {}]],
            ["BackToStartPointAction", {}]])",
         start},
    };
    PropertyHolder* target = AddVictim(master);
    int trees = 0;
    for (const Case& way : cases) {
        SCOPED_TRACE(way.tree);
        PropertyHolder* walker = Add("Goblin", start, CampName::Camp_1);
        Idle(*walker);
        const std::string address = Text("^^Way{0}.asset", trees++);
        AssetPackage::Default().AddMade(address,
                                        [&] { return std::make_shared<BehaviorTreeAsset>("Way", way.tree); });
        InTick([&] {
            auto& tree = *walker->baseBehaviourTree;
            tree.targetIndex = tree.followTargetIndex = target->index;
            walker->aiController->SetAITree(address);
        });
        PlayFor(6);
        EXPECT_LT(LvVector2::Distance(walker->lvTransform2D()->position(), way.place).AsDouble(), way.nearly)
            << walker->lvTransform2D()->position().ToString();
        InTick([&] { walker->Destroy(); });
        Play(2);
    }
}

TEST_F(FoesTest, ASlimeLeapsAtAHero) {
    PropertyHolder* victim = AddVictim({5, 5});
    PropertyHolder* slime = Add("Slime", {7, 5});
    while (slime->pos().x > 6) Play(1);
    EXPECT_EQ(slime->stateManager->curOperationState(), OperationMoveState::SuperArmor);
    PlayFor(FP::Half);
    EXPECT_LT(Distance(slime, victim), 1);
    EXPECT_EQ(victim->health->curHP(), victim->health->maxHP - 1);
    EXPECT_EQ(slime->stateManager->curOperationState(), OperationMoveState::Normal);
}

TEST_F(FoesTest, ABoarChargesPastAHeroWhoStepsAside) {
    PropertyHolder* victim = AddVictim({6, 2});
    PropertyHolder* boar = Add("Boar", {2, 2});
    const BaseStateManager& states = *boar->stateManager;
    while (states.CanRotate()) Play(1);  // it warns
    PlayFor(FP::Half);
    InTick([&] { victim->lvTransform2D()->SetPosition({6, 5}); });
    PlayFor(2);
    EXPECT_GT(boar->pos().x, 9);
    EXPECT_NEAR(boar->pos().y.AsDouble(), 2, 0.5);
    EXPECT_EQ(victim->health->curHP(), victim->health->maxHP);
}

TEST_F(FoesTest, AnArcherKeepsAwayAndShoots) {
    PropertyHolder* victim = AddVictim({3, 2});
    PropertyHolder* archer = Add("Archer", {5, 2});
    PlayFor(3);
    EXPECT_GT(Distance(archer, victim), 3.5);
    EXPECT_FALSE(AstarFindNode::IsWall(archer->pos()));
    PlayFor(8);
    EXPECT_LT(victim->health->curHP(), victim->health->maxHP);
}

TEST_F(FoesTest, ABomberTakesItsFriendsAlong) {
    PropertyHolder* archer = Add("Archer", {7, 3});
    Idle(*archer);
    PropertyHolder* victim = AddVictim({7, 2});
    const int friendIndex = archer->index, bomberIndex = Add("Bomber", {3, 2})->index;
    PlayFor(7);  // until they have been taken away
    EXPECT_FALSE(PropertyManager::Instance()->ContainHolder(bomberIndex));
    EXPECT_FALSE(PropertyManager::Instance()->ContainHolder(friendIndex));
    EXPECT_EQ(victim->health->curHP(), victim->health->maxHP - 2);
}

// These stand in the same rooms as the foes.
TEST_F(FoesTest, SpikesHurtHeroesAndABarrelHurtsFoes) {
    PropertyHolder* victim = AddVictim({4, 4});
    PropertyHolder* slime = Add("Slime", {8, 4});
    Idle(*slime);
    auto make = [&](const char* trap, const LvVector2& place) {
        SceneObject* made = nullptr;
        InTick([&] { made = GameResourceManager::LoadSyncAndSyncInstantiate(trap, place, 0); });
        return made;
    };
    make("^^Spikes.prefab", victim->pos());
    make("^^Spikes.prefab", slime->pos());
    PlayFor(2);
    EXPECT_EQ(victim->health->curHP(), victim->health->maxHP - 1);  // once while they are out
    EXPECT_EQ(slime->health->curHP(), slime->health->maxHP);

    SceneObject* barrel = make("^^Barrel.prefab", {6, 4});
    const int slimeIndex = slime->index;
    DamageParam hit;
    hit.damageMin = hit.damageMax = 10;
    PlayFor(FP::Half);
    InTick([&] { barrel->GetComponent<WallHealth>()->Damage(hit); });
    PlayFor(FP::Half);
    EXPECT_EQ(victim->health->curHP(), victim->health->maxHP - 1);
    PropertyHolder* left = PropertyManager::Instance()->GetHolder(slimeIndex);
    EXPECT_TRUE(!left || left->health->curHP() < left->health->maxHP);
}

}  // namespace
