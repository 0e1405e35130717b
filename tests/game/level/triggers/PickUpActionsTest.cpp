#include "game/level/triggers/PickUpActions.h"

#include <gmock/gmock.h>

#include "engine/world/SerializeData.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/battle/rules/PropertyLimitManager.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

// These potions last for several levels, so that tests can count them.
struct PickUpActionsTest : LevelTest {
    PickUpActionsTest() {
        LoadRows<BottleConfig>({{{"ID", "Red"},
                                 {"ClassName", "AddBaseStateBottle"},
                                 {"AddBlood", "0;1"},
                                 {"ExtraSceneNum", "3"}},
                                {{"ID", "Blue"},
                                 {"ClassName", "AddBaseStateBottle"},
                                 {"AddBlood", "0;1"},
                                 {"ExtraSceneNum", "3"}}});
        LoadRows<CardConfig>({{{"ID", "Sword"}}});
        LoadRows<SkillHolderConfig>({{{"Id", "Kick"}}});
        LoadRows<MaterialFallConfig>({{{"ID", "Tooth"}, {"showInBackpack", "1"}}});
        AddTemplate("Item", R"({"parts": ["LvTransform2D"]})");
    }
    BaseTrigger* Put(const std::string& prefab, const std::string& key, const std::string& value,
                     LvVector2 place = {5, 0}) {
        SceneObject* made = nullptr;
        InTick([&] {
            made = GameResourceManager::LoadSyncAndSyncInstantiate("^^" + prefab + ".prefab", place, 0);
            made->GetComponent<BuilderCreateSerializeData>()->SetValue(key, value);
        });
        Play(1);
        return made->GetComponent<BaseTrigger>();
    }
    static std::vector<BaseTrigger*> All(TriggerType type) {
        std::vector<BaseTrigger*> all = World::FindComponents<BaseTrigger>();
        std::erase_if(all, [&](auto* trigger) { return trigger->triggerType != type; });
        return all;
    }
    std::vector<int> Drunk(const PropertyHolder& who) const {
        return {who.bottleManager->BottleCount("Red"), who.bottleManager->BottleCount("Blue")};
    }
};

TEST_F(PickUpActionsTest, AChestThrowsOutWhatIsDrawn) {
    LoadRows<TreasureConfig>({{{"ID", "All"},
                               {"Type", "5;7;3;5;4"},
                               {"ItemId", "Red;Sword;Sword;Blue;Kick"},
                               {"Probability", "100;100;100;0;100"},
                               {"Num", "2;1;1;1;1"},
                               {"DelayTime", "1000"},
                               {"IsDisappear", "1"}},
                              {{"ID", "Two"},
                               {"SurelyNum", "2"},
                               {"Type", "5;5;5"},
                               {"ItemId", "Red;Blue;Red"},
                               {"Probability", "40;30;30"},
                               {"Num", "1;1;1"}}});
    BaseTrigger* chest = Put("Chest", "TreasureConfig", "All");
    chest->canSeePlayerIndex = 1;
    ShoppingProtectUtil::Protect(*chest, 1);
    Use(chest);
    PlayFor(FP::Half);
    EXPECT_THAT(All(TriggerType::Bottle), SizeIs(0));
    PlayFor(2);
    EXPECT_THAT(All(TriggerType::Treasure), SizeIs(0));
    EXPECT_THAT(All(TriggerType::Card), SizeIs(1));
    ASSERT_THAT(World::FindComponents<SkillHolderItem>(), SizeIs(1));
    EXPECT_TRUE(World::FindComponents<SkillHolderItem>()[0]->skillHolder);
    ASSERT_THAT(All(TriggerType::Bottle), SizeIs(2));
    for (BaseTrigger* potion : All(TriggerType::Bottle)) {
        EXPECT_EQ(potion->canSeePlayerIndex, 1);
        EXPECT_EQ(potion->protectHolderIndex, 1);
        InTick([&] { potion->Destroy(); });
    }

    BaseTrigger* again = Put("Chest", "TreasureConfig", "Two");
    again->builderCreateSerializeData()->SetValue("ResetTreasureTime", "3000");
    Use(again);
    PlayFor(2);
    EXPECT_FALSE(Use(again));
    EXPECT_THAT(All(TriggerType::Bottle), SizeIs(2));
    PlayFor(2);
    EXPECT_TRUE(Use(again));
}

TEST_F(PickUpActionsTest, ThingsAreTakenAsLongAsTheyFit) {
    Use(Put("CommonBottle", "BottleConfig", "Red"));
    EXPECT_THAT(Drunk(*hero), ElementsAre(1, 0));

    BaseTrigger* card = Put("BaseCard", "CardConfig", "Sword");
    Use(card);  // the hero can't carry any cards
    PlayFor(FP::EN1);
    ASSERT_THAT(All(TriggerType::Card), SizeIs(1));
    InTick([&] { hero->ChangeAddPickUpCardMaxNum(1); });
    EXPECT_TRUE(Use(card));
    EXPECT_EQ(hero->equipmentManager->PickUpCardNum(), 1);

    hero->lootList.assign(PropertyLimitManager::LootLimit - 1, MaterialFallConfig::Instance->Get("Tooth"));
    for (int i = 0; i < 2; i++) Use(Put("MaterialTrigger", "ConfigKey", "Tooth"));
    EXPECT_THAT(hero->lootList, SizeIs(PropertyLimitManager::LootLimit));
    EXPECT_THAT(hero->safeLootList, SizeIs(1));
    EXPECT_THAT(All(TriggerType::MaterialFall), SizeIs(0));
}

TEST_F(PickUpActionsTest, InTheTownOnlyFivePotionsAreTakenAlong) {
    SceneName::AfterSceneUnloaded(std::string(SceneName::Scene_Lobby));
    int taken = 5;
    *forgingBottleNum = [&](const std::string& id) {
        return id == "Red" ? std::optional(taken) : std::nullopt;
    };
    std::vector<std::string> told;
    EventDispatcher::Instance().AddListener(
        EventName::GameEvent::OnPickUpPotion,
        Listener<PropertyHolder*, std::string>([&](auto*, const std::string& id) { told.push_back(id); }));
    BaseTrigger* red = Put("CommonBottle", "BottleConfig", "Red");
    Use(red);
    PlayFor(FP::EN1);
    EXPECT_THAT(told, SizeIs(0));
    taken = 4;
    EXPECT_TRUE(Use(red));
    Use(Put("CommonBottle", "BottleConfig", "Blue"));  // this isn't a forged potion
    EXPECT_THAT(told, ElementsAre("Red"));
    EXPECT_THAT(Drunk(*hero), ElementsAre(0, 1));  // forged potions act only once
    EventDispatcher::Instance().ClearListener(EventName::GameEvent::OnPickUpPotion);
    *forgingBottleNum = nullptr;
    SceneName::AfterSceneUnloaded("");
}

TEST_F(PickUpActionsTest, SomePlacesGivePotionsOrKill) {
    PropertyHolder* slime = Spawn("Slime", {20, 0});
    slime->Owner()->layer = static_cast<int>(CampName::Camp_2);
    PlayFor(1);
    int places = 0;
    auto place = [&](int type, const char* data) {
        const std::string name = "Place" + std::to_string(places++);
        AddTemplate(name, Text(R"({{"layer": 24, "parts": ["BuilderCreateSerializeData", "LvTransform2D",
            "FastPhysicsItem", ["BaseTrigger", {{"triggerType": {0}}}]], "data": [{1}]}})",
                               type, data));
        return Put(name, "Any", "");
    };
    Use(place(13, R"(["UseBottle", "Red;Blue;Red"])"));
    EXPECT_THAT(Drunk(*hero), ElementsAre(2, 1));
    Use(place(13, R"(["UseBottle", "Red"], ["PropertyConfig", "Slime"])"));
    Use(place(13, R"(["UseBottle", "Red"], ["PropertyConfig", ""])"));
    EXPECT_THAT(Drunk(*hero), ElementsAre(2, 1));
    EXPECT_THAT(Drunk(*slime), ElementsAre(1, 0));
    AddEntity("Hero3", "\"CharacterHealth\",");  // another hero, who has risen in level
    PropertyHolder* raised = nullptr;
    InTick([&] {
        raised = GameResourceManager::LoadSyncAndSyncInstantiate("^^Hero3.prefab", {}, 0)
                     ->GetComponent<PropertyHolder>();
        raised->customIndex = 2;
    });
    PlayFor(1);
    Use(place(13, R"(["UseBottle", "Red"], ["PropertyConfig", "Hero"])"));
    EXPECT_THAT(Drunk(*hero), ElementsAre(3, 1));
    EXPECT_THAT(Drunk(*raised), ElementsAre(1, 0));

    Use(place(25, ""));
    EXPECT_TRUE(slime->isDead());
    EXPECT_FALSE(hero->isDead());
}

}  // namespace
