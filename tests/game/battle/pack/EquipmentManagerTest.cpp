#include "game/battle/pack/EquipmentManager.h"

#include "engine/base/InTick.h"
#include "engine/world/SerializeData.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/damage/Health.h"
#include "game/battle/drops/Items.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/ConfigHelper.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

using Names = std::vector<std::string>;

class CardBuff : public BaseBuffSkill {};
const Kinds<BaseBuffSkill>::Of<CardBuff> cardBuff;
class Frailty : public BaseBuffSkill {
    void ChangeProperty() override { holder->health->ChangeHPMax(-4); }
};
const Kinds<BaseBuffSkill>::Of<Frailty> frailty;
class WeaponSkill : public BaseSkill {};
const Kinds<BaseSkill>::Of<WeaponSkill> weaponSkill;

class EquipmentManagerTest : public BattleTest {
protected:
    EquipmentManagerTest() {
        LoadRows<SkillConfig>({{{"Id", "hit"}, {"ClassName", "WeaponSkill"}, {"DamageType", "3"}}});
        LoadRows<SkillConditionConfig>(
            {{{"Id", "wait"}, {"ClassName", "AttackIntervalSkillCondition"}, {"AttackInterval", "5000"}}});
        LoadRows<SkillContainerConfig>({{{"Id", "hit"}, {"Skill", "hit"}, {"SkillConditionName", "wait"}}});
        LoadRows<SkillHolderConfig>({{{"Id", "hit"}, {"SkillContainerName", "hit;hit"}}});
        std::vector<Cells> weapons;
        for (std::string name : {"Axe", "Bow", "Club", "Dirk"}) {
            weapons.push_back(
                {{"WeaponName", name}, {"PrefabName", "^^" + name + ".prefab"}, {"SkillHolder", "hit"}});
            AddTemplate(name,
                        R"({"layer": 20, "parts": ["LvTransform2D", "LvFollowTransform2D", "FastPhysicsItem",
                "SerializeData", "BaseWeapon"], "data": [["WeaponConfig", ")" +
                            name + R"("]]})");
        }
        LoadRows<WeaponConfig>(weapons);
        std::vector<Cells> cards, buffs;
        for (std::string id : {"1_Fire", "2_Fire", "3_Fire", "1_Ice", "1_Wind", "Old"}) {
            cards.push_back({{"ID", id}, {"BuffSkill", id}, {"CardRarity", id.substr(0, 1)}});
            buffs.push_back({{"Id", id}, {"ClassName", "CardBuff"}, {"Duration", "-1"}});
        }
        cards.back()["CardRarity"] = "9";
        buffs.push_back({{"Id", "combo"}, {"ClassName", "CardBuff"}, {"Duration", "-1"}});
        LoadRows<CardConfig>(cards);
        LoadRows<BuffSkillConfig>(buffs);
        LoadRows<CardComboConfig>({{{"ID", "steam"},
                                    {"BuffSkill", "combo"},
                                    {"CardConfig", "1_Fire;1_Ice"},
                                    {"Num", "2;1"},
                                    {"NeedNum", "3"},
                                    {"WeaponConfig", "Bow"}}});
        LoadRows<ReplacerRewardConfig>({{{"ID", "merge"},
                                         {"CardConfig", "1_Wind;1_Ice;1_Ice"},
                                         {"MergeCardID", "3_Fire"},
                                         {"Mergeprobability", "1000"}}});
        LoadRows<BaseSettingConfig>({{{"ID", "BaseCardPackage"}}, {{"ID", "BaseRandomCardPackage"}}});
        LoadRows<NewTreasureConfig>({});
        ConfigHelper::Init();
        AddTemplate("BaseCard", R"({"parts": ["LvTransform2D"]})");
        LoadRows<PropertyConfig>({{{"ID", "Hero"},
                                   {"BaseWeapon", "Axe"},
                                   {"ExtraWeapon", "Bow;Club"},
                                   {"ExtraWeaponNum", "2"},
                                   {"CardCapacity", "3"}}});
        AddEntity("Hero", R"("BaseSkillController", "EquipmentManager", )");
        hero = Spawn("Hero");
        Play(2);
        pack = hero->equipmentManager;
    }
    Names Weapons() const {
        Names names{pack->weapon ? pack->weapon->weaponRow->WeaponName : ""};
        for (auto& spare : pack->extraWeaponList) names.push_back(spare->weaponRow->WeaponName);
        return names;
    }
    Names Cards() const { return pack->GetPlayerBackPackCardList(); }
    void Add(const std::string& card) { pack->PickUpPickUpCard(CardConfig::Instance->Get(card), false); }

    PropertyHolder* hero;
    EquipmentManager* pack;

    vobrk::InTick inTick;  // the tests act for the simulation
};

}  // namespace

TEST_F(EquipmentManagerTest, WeaponsGoRound) {
    EXPECT_EQ(Weapons(), (Names{"Axe", "Bow", "Club"}));
    InTick([&] { pack->ChangeActiveWeapon(false); });
    EXPECT_EQ(Weapons(), (Names{"Bow", "Club", "Axe"}));

    // There is no free place. So the weapon in hand is dropped, or the first spare one if the hand is locked.
    for (bool isLocked : {false, true}) {
        pack->isLockWeapon = isLocked;
        InTick([&] {
            BaseWeapon* old = isLocked ? pack->extraWeaponList[0].Get() : pack->weapon.Get();
            pack->PickUpEquipment(
                *Utils::CreateWeapon(*WeaponConfig::Instance->Get("Dirk"), {})->GetComponent<BaseWeapon>(),
                true, false);
            EXPECT_FALSE(old->holder());
            EXPECT_TRUE(old->Owner()->IsActive());
        });
    }
    EXPECT_EQ(Weapons(), (Names{"Dirk", "Axe", "Dirk"}));
    InTick([&] { pack->ChangeExtraWeaponMaxNum(-1); });
    EXPECT_EQ(Weapons(), (Names{"Dirk", "Axe"}));

    // If there are fewer than no spare places, the weapon in hand can only be dropped.
    InTick([&] { pack->ChangeExtraWeaponMaxNum(-2); });
    const BaseWeapon* old = pack->weapon.Get();
    InTick([&] { pack->ChangeActiveWeapon(true); });
    EXPECT_EQ(Weapons(), (Names{"Axe"}));
    EXPECT_FALSE(old->holder());
}

TEST_F(EquipmentManagerTest, AFullBackpackTakesOnlyBetterCards) {
    for (std::string card : {"1_Fire", "2_Fire", "1_Ice"}) Add(card);
    struct {
        std::string card;
        bool fits;
    } cases[] = {{"1_Wind", false}, {"Old", false}, {"1_Fire", false}, {"3_Fire", true}};
    for (auto& [card, fits] : cases) {
        pack->curReadingCard = CardConfig::Instance->Get(card);
        InTick([&] { EXPECT_EQ(pack->CanPickUpCard(), fits) << card; });
    }
    EXPECT_EQ(Cards(), (Names{"2_Fire", "1_Ice"}));
    EXPECT_EQ(hero->GetBuffSkillNum("1_Fire"), 0);
}

TEST_F(EquipmentManagerTest, CombosNeedTheirCardsAndTheirWeapon) {
    for (std::string card : {"1_Fire", "1_Fire", "1_Fire"}) Add(card);
    InTick([&] { pack->ChangeActiveWeapon(true); });
    EXPECT_FALSE(hero->ContainsBuffSkill("combo"));  // the third fire doesn't count
    Add("1_Ice");
    EXPECT_TRUE(hero->ContainsBuffSkill("combo"));
    InTick([&] { pack->ChangeActiveWeapon(true); });
    EXPECT_FALSE(hero->ContainsBuffSkill("combo"));
    InTick([&] {
        pack->ChangeActiveWeapon(true);
        pack->ChangeActiveWeapon(true);
    });
    EXPECT_TRUE(hero->ContainsBuffSkill("combo"));
    pack->ThrowPickUpCard(0, false);
    EXPECT_TRUE(hero->ContainsBuffSkill("combo"));
    pack->ThrowPickUpCard(0, false);
    EXPECT_FALSE(hero->ContainsBuffSkill("combo"));
}

TEST_F(EquipmentManagerTest, AWeaponTakenAgainCountsAsFoundOnce) {
    const auto found = std::make_shared<Names>();  // later tests raise the event, too
    EventDispatcher::Instance().AddListener(
        CountedEvent::PickUpWeapon.name,
        Listener<PropertyHolder*, BaseWeapon*>(
            [found](auto*, BaseWeapon* weapon) { found->push_back(weapon->weaponRow->WeaponName); }));
    InTick([&] {
        pack->ChangeExtraWeaponMaxNum(-2);
        BaseWeapon *own = pack->weapon.Get(),
                   *dirk = Utils::CreateWeapon(*WeaponConfig::Instance->Get("Dirk"), {})
                               ->GetComponent<BaseWeapon>();
        for (BaseWeapon* next : {dirk, own, dirk, own}) pack->PickUpEquipment(*next, true, false);
    });
    EXPECT_EQ(*found, Names{"Dirk"});
}

TEST_F(EquipmentManagerTest, ACardTakenAgainCountsAsFoundOnce) {
    const auto found = std::make_shared<int>(0);
    EventDispatcher::Instance().AddListener(
        CountedEvent::PlayerPickUpCard.name,
        Listener<PropertyHolder*, BaseCard*>([found](auto*, auto*) { ++*found; }));
    Add("1_Ice");
    for (int i = 0; i < 2; i++) {
        InTick([&] { pack->ThrowPickUpCard(0, true); });
        Play(20);
        const auto lying = World::FindComponents<BuilderCreateSerializeData>();
        ASSERT_EQ(lying.size(), 1u);
        SceneObject* thrown = lying[0]->Owner();
        InTick([&] {
            pack->curReadingCard = CardConfig::Instance->Get("1_Ice");
            EXPECT_TRUE(pack->PickUpDroppedCard(thrown));
            GameResourceManager::SyncDestroy(thrown);
        });
    }
    EXPECT_EQ(Cards(), Names{"1_Ice"});
    EXPECT_EQ(*found, 1);
}

// That is also true if a recipe takes two of the same card.
TEST_F(EquipmentManagerTest, MergingTakesExactlyTheCardsOfTheRecipe) {
    for (std::string card : {"1_Ice", "1_Fire", "1_Ice", "1_Wind"}) Add(card);
    pack->NewPickUpCardMixture("1_Wind");
    EXPECT_EQ(Cards(), (Names{"1_Fire", "3_Fire"}));
}

TEST_F(EquipmentManagerTest, CarriedThingsComeBackInTheNextLevel) {
    PlayerDataSerializeUtil::Init();
    InTick([&] { pack->ChangeActiveWeapon(true); });
    for (std::string card : {"2_Fire", "1_Ice"}) Add(card);
    CarriedData carried;
    pack->Serialize(carried);
    EXPECT_EQ(carried[SerializeKey::EquipmentManagerWeapon], "Bow^");
    EXPECT_EQ(carried[SerializeKey::EquipmentManagerExtraWeapon], "Club^%Axe^");
    EXPECT_EQ(carried[SerializeKey::EquipmentManagerPickUpCard], "2_Fire%1_Ice");

    carried[SerializeKey::EquipmentManagerPickUpCard] = "2_Fire%NoLongerThere%1_Ice";
    PropertyHolder* next = Spawn("Hero");
    next->equipmentManager->DeSerialize(carried);
    Play(2);
    hero = next;
    pack = next->equipmentManager;
    EXPECT_EQ(Weapons(), (Names{"Bow", "Club", "Axe"}));
    EXPECT_EQ(Cards(), (Names{"2_Fire", "1_Ice"}));

    // A weapon chosen as a reward takes its place there.
    pack->weaponHook = "Dirk";
    for (auto& [place, text] :
         std::map<int, std::string>{{1, "Dirk^%Axe^"}, {2, "Club^%Dirk^"}, {5, "Club^%Axe^%Dirk^"}}) {
        pack->weaponIndex = place;
        pack->Serialize(carried);
        EXPECT_EQ(carried[SerializeKey::EquipmentManagerExtraWeapon], text);
    }
}

TEST_F(EquipmentManagerTest, NobodyBeginsWithMoreHealthThanTheirCardsAllow) {
    LoadRows<BuffSkillConfig>({{{"Id", "frail"}, {"ClassName", "Frailty"}, {"Duration", "-1"}}});
    LoadRows<CardConfig>({{{"ID", "Frail"}, {"BuffSkill", "frail"}}});
    LoadRows<PropertyConfig>({{{"ID", "Old"}, {"Strength", "10"}, {"BaseCard", "Frail"}}});
    AddEntity("Old", R"("CharacterHealth", "BaseSkillController", "EquipmentManager", )");
    const PropertyHolder* old = Spawn("Old");
    Play(2);
    EXPECT_EQ(old->health->maxHP, 6);
    EXPECT_EQ(old->health->curHP(), 6);
}
