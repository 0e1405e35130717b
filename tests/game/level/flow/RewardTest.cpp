#include "game/battle/entity/PropertyHolder.h"
#include "game/level/flow/RewardChoice.h"

#include <gmock/gmock.h>

#include "engine/world/SerializeData.h"
#include "game/battle/Notices.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/EchoDream.h"
#include "game/config/tables/Weapons.h"
#include "game/level/flow/DreamRewards.h"
#include "game/level/flow/EchoDreamReward.h"
#include "game/level/flow/RewardLists.h"
#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

namespace {

void LoadRewards() {
    LoadRows<GoldConfig>({{{"ID", "Gold50"}, {"Money", "50"}}, {{"ID", "Gold80"}, {"Money", "80"}}});
    LoadRows<CardConfig>({{{"ID", "Sword"}}, {{"ID", "Shield"}}, {{"ID", "Shield3"}}});
    LoadRows<WeaponConfig>({{{"WeaponName", "Stick"}}, {{"WeaponName", "Blade"}, {"Rarity", "2"}}});
    LoadRows<BottleConfig>(
        {{{"ID", "RandomCardBottle"}, {"ClassName", "AddBaseStateBottle"}, {"AddBlood", "0;1"}},
         {{"ID", "Blood"}, {"ClassName", "AddBaseStateBottle"}, {"AddBlood", "0;30"}},
         {{"ID", "Tonic"}, {"ClassName", "AddBuffSkillBottle"}, {"ExtraSceneNum", "3"}}});
    LoadRows<CardRewardConfig>({{{"ID", "All"}, {"Type", "2;3;1;1"}, {"Config", "Gold50;Sword;Stick;Blade"}},
                                {{"ID", "None"}},
                                {{"ID", "Tonics"}, {"Type", "5"}, {"Config", "Tonic"}},
                                {{"ID", "Potions"}, {"Type", "5;5"}, {"Config", "RandomCardBottle;Blood"}},
                                {{"ID", "IDBCards"},
                                 {"SurelyNum", "2"},
                                 {"Type", "3;3"},
                                 {"Config", "Sword;Shield"},
                                 {"Probability", "9;1"}}});
    LoadRows<CardRewardRandomConfig>(
        {{{"ID", "All"}, {"CardRewardConfig", "All"}},
         {{"ID", "None"}, {"CardRewardConfig", "None"}},
         {{"ID", "Tonics"}, {"CardRewardConfig", "Tonics"}},
         {{"ID", "Potions"}, {"CardRewardConfig", "Potions"}},
         {{"ID", "RandomCardBottle_NewReward"}, {"CardRewardConfig", "IDBCards"}},
         {{"ID", "Packs"}, {"CardRewardConfig", "All;None"}, {"Probability", "5;5"}}});
}

std::vector<std::string> Names(const RewardList& list) {
    std::vector<std::string> names;
    for (auto& reward : list) names.push_back(reward.config);
    return names;
}

struct RewardTest : RunTest {
    RewardTest() { LoadRewards(); }
    void Choose(OtherMessageKeyValue code, const std::string& data) {
        InputManager::Send(code, data);
        PlayFor(FP::EN1);
    }
};

TEST_F(RewardTest, OneRewardIsTakenAlongFromEachLevel) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeScene", "5000"],
                            ["AutoChangeSceneRewardRandom", "All"])");
    AddStage("Stage_02", "");
    Enter("Stage_01");
    Choose(OtherMessageKeyValue::SelectRewardCard, "1_0_0");  // nothing is offered yet
    PlayFor(4);
    EXPECT_THAT(Names(rewardChoice->holderRewardDic[1]), ElementsAre("Gold50", "Sword", "Stick", "Blade"));
    PlayFor(20);  // a single player has no time limit
    EXPECT_THAT(rewardChoice->holderSelectCardRewardDic, IsEmpty());

    Choose(OtherMessageKeyValue::SelectRewardCard, "0_0_0");
    Choose(OtherMessageKeyValue::SelectRewardCard, "1_0_0");
    WaitFor("Stage_02");
    EXPECT_EQ(Hero().money(), 50);
    EXPECT_THAT(Hero().equipmentManager->rewardCardList, IsEmpty());
}

TEST_F(RewardTest, AnInvalidChoiceTakesNothing) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeScene", "100"],
                            ["AutoChangeSceneRewardRandom", "All"])");
    AddStage("Stage_02", "");
    Enter("Stage_01");
    Choose(OtherMessageKeyValue::SelectRewardCard, "4_0_0");
    EXPECT_EQ(rewardChoice->holderSelectCardRewardDic[1], -1);
    WaitFor("Stage_02");
}

TEST_F(RewardTest, RewardsThatALevelDoesNotCarryOverArriveInTheNext) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeScene", "100"],
        ["AutoChangeSceneRewardRandom", "All"], ["PropertyHolderNoSerialize", "PropertyHolderMoney"])");
    AddStage("Stage_02", "");
    run->playerDataDic[1][SerializeKey::PropertyHolderMoney] = "7";
    Enter("Stage_01");
    Choose(OtherMessageKeyValue::SelectRewardCard, "0_0_0");
    EXPECT_EQ(Hero().money(), 0);
    EXPECT_EQ(run->playerDataDic[1][SerializeKey::PropertyHolderMoney], "7");  // for playing this level again
    WaitFor("Stage_02");
    EXPECT_EQ(Hero().money(), 57);
}

TEST_F(RewardTest, PotionsWaitForALevelThatKeepsThem) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeScene", "100"],
        ["AutoChangeSceneRewardRandom", "Tonics"], ["PropertyHolderNoSerialize", "EquipmentManagerBottleUse"])");
    AddStage("Stage_02", "");
    run->playerDataDic[1][SerializeKey::EquipmentManagerBottleUse] = "1^Tonic:2|1|0";
    Enter("Stage_01");
    Choose(OtherMessageKeyValue::SelectRewardCard, "0_0_0");
    WaitFor("Stage_02");
    EXPECT_EQ(Hero().bottleManager->BottleCount("Tonic"), 2);
}

TEST_F(RewardTest, EachRewardPotionIsWorthAChoice) {
    AddStage("Stage_01", "");
    run->randomCardRewardTimesDic[1] = 1;
    Enter("Stage_01");
    InTick([] {
        Hero().equipmentManager->PickUpCard(CardConfig::Instance->Get("Shield3"),
                                            Hero().equipmentManager->cardPackageList);
        dreamRewards->AddReward(Hero(), "RandomCardBottle_NewReward");
        dreamRewards->AddReward(Hero(), "RandomCardBottle_NewReward");
    });
    auto offer = [] { return Names(dreamRewards->holderRewardDic[1]); };
    EXPECT_THAT(offer(), ElementsAre("Sword"));  // the player has the other card at a higher level
    for (int i = 0; i < 2; i++) Choose(OtherMessageKeyValue::ResetCardReward, "RandomCardBottle_NewReward");
    EXPECT_EQ(dreamRewards->randomCardRewardTimesDic[1], 0);
    EXPECT_EQ(run->randomCardRewardTimesDic[1], 1);  // players who come back play the level from its start
    EXPECT_EQ(RoomCustomDataManager::hooks->leavingPlayers().at(0).randomCardRewardTimes, 0);
    EXPECT_THAT(offer(), SizeIs(1));

    Choose(OtherMessageKeyValue::SelectBottleRandomCard, "0_0_0");
    EXPECT_FALSE(dreamRewards->holderRewardDic.contains(1));
    PlayFor(FP::Half);
    EXPECT_THAT(offer(), SizeIs(1));
    Choose(OtherMessageKeyValue::SelectBottleRandomCard, "0_0_0");
    PlayFor(1);
    EXPECT_FALSE(dreamRewards->holderRewardDic.contains(1));
    EXPECT_THAT(Hero().equipmentManager->rewardCardList, SizeIs(2));
}

TEST_F(RewardTest, ThePanelComesBackWhileThereIsSomethingToChoose) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeSceneRewardRandom", "All"])");
    AddStage("Stage_02", "");
    int opened = 0;
    Notices::screen->openPanel = [&](const std::string& name, const std::string&) {
        opened += name == "CardRewardNotification";
    };
    Enter("Stage_01");
    InTick([] {
        dreamRewards->AddReward(Hero(), "RandomCardBottle_NewReward");
        TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::AutoChangeScene);
    });
    PlayFor(FP::EN1);
    EXPECT_EQ(opened, 2);
    EXPECT_TRUE(dreamRewards->IsChoosing(1));  // this choice comes first
    Choose(OtherMessageKeyValue::SelectBottleRandomCard, "0_0_0");
    PlayFor(1);
    EXPECT_EQ(opened, 3);
    EXPECT_FALSE(dreamRewards->IsChoosing(1));
    EXPECT_TRUE(rewardChoice->IsChoosing(1));
    *Notices::screen = {};
}

TEST_F(RewardTest, ThePotionTakenAtTheEndStillGivesItsCard) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeScene", "100"],
                            ["AutoChangeSceneRewardRandom", "Potions"])");
    AddStage("Stage_02", "");
    Enter("Stage_01");
    Choose(OtherMessageKeyValue::SelectRewardCard, "0_0_0");
    PlayFor(20);
    ASSERT_EQ(SceneName::current(), "Stage_01");
    EXPECT_TRUE(dreamRewards->IsChoosing(1));
    Choose(OtherMessageKeyValue::SelectBottleRandomCard, "0_0_0");
    WaitFor("Stage_02");
    EXPECT_THAT(Hero().equipmentManager->rewardCardList, SizeIs(1));
}

// Other players learn of a new card by input. If the game is killed before it has sent that, it sends it when
// the run goes on.
TEST_F(RewardTest, ACardForTheDeckIsNeitherLostNorTakenTwice) {
    LoadRows<NewCardPackageConfig>({{{"ID", "Shield"}}});
    AddStage("DreamDramaMap", "");
    Enter("DreamDramaMap");
    InTick([] {
        MyLockvaneManager::IsLoadSingleRecord = true;
        DreamRewards::DreamDramaOrIDBCardPackage(Hero(), *NewCardPackageConfig::Instance->Get("Shield"),
                                                 true);
        MyLockvaneManager::IsLoadSingleRecord = false;
    });
    PlayFor(1);
    EXPECT_THAT(Hero().equipmentManager->cardPackageList, SizeIs(1));
    for (const char* card : {"Sword", "Shield"}) {  // the hero hasn't bought these
        Choose(OtherMessageKeyValue::EquipmentManagerCardPackage, card);
        EXPECT_THAT(Hero().equipmentManager->cardPackageList, SizeIs(1)) << card;
    }

    // Other clients learn of the next card in another tick, so nothing may depend on it.
    run->playerNewCardPackageDic[1].push_back(0);
    RewardList offer;
    AddCardPackage(Hero(), {}, offer);
    EXPECT_THAT(Names(offer), ElementsAre("Shield3"));

    const int heard = LockvaneManager::Ticks() + 1;
    InputManager::Send("from the inputs");
    InputManager::Instance()->OnOtherMessageHeard(heard);
    EXPECT_EQ(InputManager::Instance()->OtherMessage(), "");
    InputManager::Send("next");
    EXPECT_GT(InputManager::Instance()->OtherMessageTickKey(), heard);  // otherwise nobody would hear it
}

TEST_F(RewardTest, OnlyCardsOfTheDeckCanBeActivated) {
    run->editorCustomSettingDic[EditorCustomSetting::NewCardPackge] = {1};
    run->playerNewCardPackageDic[1] = {CardConfig::Instance->GetListIndex("Shield3")};
    AddStage("Stage_01", "");
    Enter("Stage_01");
    InTick([] { Hero().cardPackageEnergyNum = 1'000'000; });
    std::vector<std::string> awake;
    for (const char* card : {"Sword", "Shield", "Shield3"}) {
        Choose(OtherMessageKeyValue::EquipmentManagerCardPackage, card);
        if (Hero().equipmentManager->cardPackageList.size() > awake.size()) awake.push_back(card);
    }
    EXPECT_THAT(awake, ElementsAre("Shield3"));
}

TEST_F(RewardTest, AnEchoDreamBeginsWithAPack) {
    LoadRows<EchoDreamNodeConfig>({{{"NodeID", "1"}, {"LevelID", "1"}}});
    LoadRows<EchoDreamLevelConfig>({{{"ID", "1"}, {"CardRewardRandomConfig", "Packs"}}});
    LoadRows<CardRewardConfig>(
        {{{"ID", "All"}, {"SurelyNum", "2"}, {"Type", "2;3"}, {"Config", "Gold50;Sword"}}, {{"ID", "None"}}});
    AddStage("Stage_01", "");
    run->gameType = GameType::EchoDream;
    run->level = run->echoDreamCurrentNode = 1;
    Enter("Stage_01");
    std::vector<std::string> packs;
    for (auto* row : echoDreamReward->echoDreamRewards) packs.push_back(row->ID);
    ASSERT_THAT(packs, UnorderedElementsAre("All", "None"));

    const std::string all = packs[0] == "All" ? "0" : "1";
    for (const std::string& data : {std::string("7"), all, all}) {
        Choose(OtherMessageKeyValue::EchoDreamSelectReward, data);
    }
    EXPECT_EQ(Hero().money(), 50);
    EXPECT_THAT(Hero().equipmentManager->rewardCardList, SizeIs(1));
    EXPECT_EQ(run->echoDreamSelectedRewards, "All");
}

// Two heroes, as in a recorded run.
struct RewardOfTwoTest : RunOfTwo {
    explicit RewardOfTwoTest(const char* rewards = "All") {
        LoadRewards();
        AddStage("Stage_01", Text(R"(["NextScene", "Stage_02"], ["AutoChangeScene", "5000"],
                                     ["AutoChangeSceneRewardRandom", "{0}"])",
                                  rewards));
        Enter("Stage_01");  // one second before they choose
    }
};
struct PotionsForTwoTest : RewardOfTwoTest {
    PotionsForTwoTest() : RewardOfTwoTest("Potions") {}
};

TEST_F(RewardOfTwoTest, NobodyWaitsForEverForTheOther) {
    Ticks(2);
    ASSERT_THAT(rewardChoice->holderRewardDic, SizeIs(2));
    Player(2).equipmentManager->extraWeaponMaxNum = 1;
    rewardChoice->PlayerSetRewardIndex(Player(1), 1, 0);
    Ticks(13);
    EXPECT_FALSE(rewardChoice->holderSelectCardRewardDic.contains(2));
    Ticks(2);
    EXPECT_EQ(rewardChoice->holderSelectCardRewardDic[2], 0);
    EXPECT_FALSE(isOver);
    Ticks(2);
    EXPECT_TRUE(isOver);
}

// The panel shows the potion's cards first.
TEST_F(RewardOfTwoTest, TheTimeForRewardsBeginsAfterThePotionsCards) {
    InNextTick([] {
        for (int i = 0; i < 2; i++) dreamRewards->AddReward(Player(2), "RandomCardBottle_NewReward");
    });
    ASSERT_TRUE(dreamRewards->IsChoosing(2));
    Ticks(2);
    rewardChoice->PlayerSetRewardIndex(Player(1), 1, 0);
    Ticks(16);
    EXPECT_TRUE(dreamRewards->HasChoices(2));  // those of the second potion
    Ticks(16);
    EXPECT_FALSE(dreamRewards->HasChoices(2));
    EXPECT_TRUE(rewardChoice->IsChoosing(2));
    Ticks(12);
    EXPECT_TRUE(rewardChoice->IsChoosing(2));
    Ticks(3);
    EXPECT_EQ(rewardChoice->holderSelectCardRewardDic[2], 0);
}

TEST_F(RewardOfTwoTest, TheAITakesAGoodWeaponForItsPlayer) {
    Player(1).inputController->isAutoAI = true;
    Ticks(3);
    const SelectRewardItemData* taken = rewardChoice->Taken(1);
    ASSERT_TRUE(taken);
    EXPECT_EQ(taken->type, 1);
    EXPECT_EQ(Player(1).equipmentManager->weaponHook, taken->config);
}

TEST_F(PotionsForTwoTest, NobodyWaitsForEverForTheCardOfAPotion) {
    Ticks(2);
    InNextTick([] {
        rewardChoice->PlayerSetRewardIndex(Player(1), 0, 0);
        rewardChoice->PlayerSetRewardIndex(Player(2), 0, 0);
        dreamRewards->DreamPlayerSetRewardIndex(Player(1), 0);
    });
    Ticks(16);
    EXPECT_THAT(Player(2).equipmentManager->rewardCardList, IsEmpty());
    EXPECT_FALSE(isOver);
    Ticks(4);
    EXPECT_TRUE(isOver);
    EXPECT_THAT(Player(2).equipmentManager->rewardCardList, SizeIs(1));
}

TEST_F(PotionsForTwoTest, APlayerWhoHasChosenSeesTheOthersChoices) {
    Ticks(2);
    int opened = 0;
    Notices::screen->openPanel = [&](const std::string&, const std::string&) { opened++; };
    InNextTick([] {
        rewardChoice->PlayerSetRewardIndex(Player(1), 0, 0);
        dreamRewards->DreamPlayerSetRewardIndex(Player(1), 0);
    });
    EXPECT_EQ(opened, 1);
    Ticks(1);
    EXPECT_EQ(opened, 2);
    *Notices::screen = {};
}

TEST_F(PotionsForTwoTest, FallenPlayersDrinkTheirPotionsInTheNextLevel) {
    Ticks(2);
    Player(1).health->SetCurHP(50);
    PropertyHolder& fallen = Player(2);
    InNextTick([&] {
        fallen.health->SetCurHP(0);
        fallen.DestroyProperty(false, false);
        rewardChoice->PlayerSetRewardIndex(Player(1), 1, 0);
        rewardChoice->PlayerSetRewardIndex(fallen, 1, 0);
    });
    ASSERT_TRUE(fallen.isDead());
    EXPECT_EQ(Player(1).health->curHP(), 80);
    EXPECT_EQ(Player(1).bottleManager->BottleCount("Blood"), 0);
    EXPECT_EQ(fallen.bottleManager->BottleCount("Blood"), 1);
    Ticks(4);
    ASSERT_TRUE(isOver);
    for (const LeavingPlayer& player : RoomCustomDataManager::hooks->leavingPlayers())
        run->playerDataDic[player.id] = player.playerData;
    isOver = false;
    AddStage("Stage_02", "");
    Enter("Stage_02");
    EXPECT_EQ(Player(1).health->curHP(), 80);
    EXPECT_EQ(Player(2).health->curHP(), 31);
}

}  // namespace
