#include <gmock/gmock.h>

#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/TextCommand.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RunShops.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/level/talks/BaseTalkController.h"
#include "game/level/talks/NPCTalker.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Event = EventName::GameEvent;

// A level with a hero who can talk.
struct Talkative : Level {
    Talkative() {
        LockvaneManager::hooks->getInstantiatePlayerObject = [](LvPlayer&) {
            return World::Instantiate(std::make_shared<Template>("Hero", R"({"layer": 8, "parts": [
                "SerializeData", "LvTransform2D", "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager",
                "CharacterHealth", "BaseSkillController", "EquipmentManager", "BasePickUpController", "MoblieInputController",
                "BaseTalkController", "PropertyHolder"], "data": [["PropertyConfig", "Hero"]]})"));
        };
        LoadRows<PayConfig>({{{"ID", "Toll"}, {"NeedType", "0;1"}, {"NeedNum", "30;9"}}});
        LoadRows<CardShopConfig>(
            {{{"ID", "Remove"}, {"NeedType", "0;1"}, {"NeedNum", "20;2"}, {"ClearCardNum", "2"}}});
        LoadRows<ShopConfig>({{{"ID", "Pedlar"},
                               {"Type", "5;5"},
                               {"ItemId", "AddBloodBottle2;RandomCardBottle"},
                               {"Price", "25;60"}}});
    }
};

struct TalkTest : Talkative, BattleTest {
    TalkTest() {
        Listen(Event::OnNewNPCTalk, Listener<PropertyHolder*, INpcTalker*, std::string>(
                                        [this](auto*, auto*, auto& line) { heard.push_back(line); }));
        Listen(Event::OnNewPlayerTalk,
               Listener<PropertyHolder*, SelectItemData>([this](auto*, auto& answers) {
                   offered = answers;
                   for (auto& answer : answers.strList) heard.push_back("? " + answer);
               }));
        Listen(Event::OnPlayerTalk, Listener<PropertyHolder*, std::vector<std::string>, std::vector<bool>>(
                                        [this](auto*, auto& answers, auto& grey) {
                                            for (size_t i = 0; i < answers.size(); i++)
                                                heard.push_back(grey[i] ? "-" : "+");
                                        }));
        PlayFor(2);
        hero = PropertyManager::LocalPlayer();
        InTick([&] { hero->SetMoney(50); });
    }
    ~TalkTest() override {
        for (std::string_view event : events) EventDispatcher::Instance().ClearListener(event);
    }
    void Listen(std::string_view event, Delegate listener) {
        EventDispatcher::Instance().AddListener(event, listener);
        events.push_back(event);
    }

    // Adds somebody two steps away who has this dialogue.
    void Meet(const std::string& tree) {
        const std::string address = Text("^^Talk{0}.asset", ++people);
        AssetPackage::Default().AddMade(address,
                                        [=] { return std::make_shared<BehaviorTreeAsset>("Talk", tree); });
        const std::string name = Text("Talker{0}", people);
        AddTemplate(name,
                    Text(R"({{"layer": 16, "parts": ["SerializeData", "LvTransform2D", "FastPhysicsItem",
            "NPCTalker", "PropertyHolder"], "data": [["PropertyConfig", "Slime"], ["TalkAITree", "{0}"]]}})",
                         address));
        person = Spawn(name, {1, 0});
        npc = person->GetComponent<NPCTalker>();
        PlayFor(FP::EN1 * 3);
    }
    std::vector<std::string> Answer(int index) {
        heard.clear();
        InTick([&] { hero->talkController->SetTalkSelect(index); });
        return heard;
    }
    std::vector<std::string> Send(const std::string& message) {
        heard.clear();
        InTick([&] { hero->talkController->SetOtherMessage(message); });
        return heard;
    }
    void Go(const LvVector2& place) {
        InTick([&] { hero->lvTransform2D()->SetPosition(place); });
        PlayFor(FP::EN1 * 3);
    }
    bool IsTalking() const { return hero->talkController->isEnterTalk(); }

    std::vector<std::string_view> events;
    std::vector<std::string> heard;
    SelectItemData offered;
    PropertyHolder *hero, *person;
    NPCTalker* npc;
    int people = 0;
};

const std::string Bye = R"(["NPCTalk", {"index": 9, "talkArray": ["Bye"]}, ["TalkFinish", {}]])";
const std::string Thanks = R"(["NPCTalk", {"index": 8, "talkArray": ["Thanks"]}, ["TalkFinish", {}]])";

std::string Greeting(const std::string& next) {
    return R"(["NPCTalk", {"index": 1, "talkArray": ["Hello"], "probability": [100]}, )" + next + "]";
}

}  // namespace

TEST_F(TalkTest, BeginsWithTheFirstAnswerAndGivesThePlayerBack) {
    Meet(
        Greeting(R"(["PlayerTalk", {"talkArray": ["Stay", "Go"]}, ["PlayerTalk", {"talkArray": ["Well"]}, )" +
                 Bye + "], " + Bye + "]"));
    EXPECT_THAT(heard, ElementsAre("Hello", "? Stay", "? Go"));
    EXPECT_FALSE(IsTalking());
    EXPECT_TRUE(hero->inputController->canBaseOperationInput());

    Go({20, 0});  // when the hero comes back, the NPC greets them again
    EXPECT_THAT(Answer(0), IsEmpty());
    heard.clear();
    Go({0, 0});
    EXPECT_THAT(heard, ElementsAre("Hello", "? Stay", "? Go"));

    EXPECT_THAT(Answer(0), ElementsAre("? Well"));
    EXPECT_TRUE(IsTalking() && npc->isTalking() && hero->isInvincible);
    EXPECT_FALSE(hero->inputController->canBaseOperationInput());
    EXPECT_THAT(Answer(-1), IsEmpty());
    EXPECT_TRUE(IsTalking());

    EXPECT_THAT(Answer(0), ElementsAre("Bye"));
    EXPECT_FALSE(IsTalking() || hero->isInvincible);
    EXPECT_TRUE(hero->inputController->canBaseOperationInput() && npc->isTalking());
    PlayFor(2);
    EXPECT_THAT(heard, ElementsAre("Bye", "Hello", "? Stay", "? Go"));
}

// Otherwise the hero of a changed client could start a talk and stand there, and nothing could hurt it.
TEST_F(TalkTest, OnlyAnAnswerThatLeadsOnBeginsIt) {
    Meet(Greeting(R"(["PlayerTalk", {"talkArray": ["Well"]}, )" + Bye + "]"));
    Answer(-1);
    EXPECT_FALSE(IsTalking() || hero->isInvincible);
    InTick([&] { TextCommand::Run(OtherMessageKeyValue::ClearCardSelect, *hero, "0"); });
    EXPECT_FALSE(IsTalking() || hero->isInvincible);
    EXPECT_THAT(Answer(7), ElementsAre("Bye"));
}

// Players click through a talk. They must not shoot when it ends.
TEST_F(TalkTest, PressesDuringATalkDoNothingLater) {
    Meet(R"(["PlayerTalk", {"talkArray": ["Well"]}, ["PlayerTalk", {"talkArray": ["So"]}, )" + Bye + "]]");
    Answer(0);
    ASSERT_TRUE(IsTalking());
    InputManager::Instance()->PressButton(ButtonName::Button17);
    PlayFor(FP::Half);
    Answer(0);
    ASSERT_FALSE(IsTalking());
    PlayFor(FP::Half);
    EXPECT_FALSE(hero->equipmentManager->isLockWeapon);
}

TEST_F(TalkTest, EndsWhenNobodyCanAnswerAnyMore) {
    const std::string asks =
        R"(["PlayerTalk", {"talkArray": ["Well"]}, ["PlayerTalk", {"talkArray": ["So"]}, )";
    Meet(asks + R"(["WaitTalk", {"waitTime": 100}, ["RunningAction", {}]]]])");
    Answer(0);
    ASSERT_TRUE(IsTalking());
    InTick([&] { GameResourceManager::SyncDestroy(person->Owner()); });
    Play(2);
    EXPECT_FALSE(IsTalking() || hero->isInvincible);

    // A tree that ends without a TalkFinish.
    Meet(R"(["PlayerTalk", {"talkArray": ["Well"]}, ["FrequencyAction", {}]])");
    Answer(0);
    EXPECT_FALSE(IsTalking() || hero->isInvincible);
}

TEST_F(TalkTest, CountsAndKeepsItsLinesByPerson) {
    Meet(R"(["TalkFrequencyTalk", {"index": 3, "time": 1, "isSelfAdd": false},
        ["PlayerTalk", {"talkArray": ["First"]}, ["TalkFinish", {"talkFrequencyTalkIndex": 3}]],
        ["NPCTalk", {"index": 4, "isStaticIndex": true, "talkArray": ["A", "B"], "probability": [50, 50]},
            ["PlayerTalk", {"talkArray": ["Go"]}, ["TalkFinish", {}]],
            ["PlayerTalk", {"talkArray": ["Go"]}, ["TalkFinish", {"cannotTalkAnyMore": true}]]]])");
    EXPECT_THAT(heard, ElementsAre("? First"));
    Answer(0);
    heard.clear();
    PlayFor(2);
    ASSERT_EQ(heard.size(), 2);
    const std::string line = heard[0];
    for (int i = 0; i < 5; i++) {
        Go({20, 0});
        heard.clear();
        Go({0, 0});
        EXPECT_THAT(heard, ElementsAre(line, "? Go"));
    }
}

TEST_F(TalkTest, APauseEndsByItselfAndAnswersDontReachWhatComesAfterIt) {
    Meet(R"(["PlayerTalk", {"talkArray": ["Well"]}, ["WaitTalk", {"waitTime": 1000},
        ["PayTalk", {"index": 2, "payConfig": ["Toll"]}, )" +
         Thanks + ", " + Bye + "]]]");
    Answer(0);
    EXPECT_THAT(Answer(0), IsEmpty());
    PlayFor(2);
    EXPECT_EQ(hero->money(), 50);
    EXPECT_EQ(offered.strList.back(), "不了");
    EXPECT_THAT(Answer(0), ElementsAre("Thanks"));
    EXPECT_EQ(hero->money(), 20);
}

TEST_F(TalkTest, TakesAPriceOrRefuses) {
    Meet(R"(["PayTalk", {"index": 2, "payConfig": ["Toll"]}, )" + Thanks + ", " + Bye + "]");
    EXPECT_THAT(offered.costNumList, ElementsAre(30, 9));
    EXPECT_THAT(offered.costTypeList, ElementsAre(0, 1));
    EXPECT_THAT(Answer(2), ElementsAre("Bye"));
    PlayFor(2);
    const int health = hero->health->curHP();
    Listen(Event::OnPlayerStateChange, Listener<PropertyHolder*>([this](auto*) { heard.push_back("hurt"); }));
    EXPECT_THAT(Answer(1), testing::Contains("Thanks"));
    EXPECT_EQ(hero->health->curHP(), health - 9);
    EventDispatcher::Instance().ClearListener(Event::OnPlayerStateChange);
    PlayFor(2);
    InTick([&] { hero->health->SetCurHP(9); });  // paying would take the last point
    EXPECT_THAT(Answer(1), ElementsAre("Bye"));
    PlayFor(2);
    EXPECT_THAT(Answer(0), ElementsAre("Thanks"));
    PlayFor(2);
    EXPECT_THAT(offered.isSetHalfAlpha, ElementsAre(true, true));
    EXPECT_THAT(Answer(0), ElementsAre("Bye"));
    EXPECT_EQ(hero->money(), 20);
}

TEST_F(TalkTest, PlayersInAnotherShapePayWithTheirOwnHealth) {
    Meet(R"(["PayTalk", {"index": 2, "payConfig": ["Toll"]}, )" + Thanks + ", " + Bye + "]");
    LoadRows<PrefabInitConfig>({{{"ID", "Slime"}, {"Value1", "Slime"}}});
    BuffSkillConfigRow potion{};
    potion.TransformPath = "Slime";
    InTick([&] {
        hero->health->SetCurHP(15);
        hero->shapes->TakeShape(std::make_unique<TransformRowData>(&potion));
    });
    const int lent = hero->health->curHP();
    EXPECT_THAT(Answer(1), testing::Contains("Thanks"));
    EXPECT_EQ(hero->health->curHP(), lent);
    PlayFor(2);
    EXPECT_THAT(Answer(1), ElementsAre("Bye"));  // six are left
    InTick([&] { hero->shapes->ResetTransform(0); });
    EXPECT_EQ(hero->health->curHP(), 6);
}

TEST_F(TalkTest, SellsUntilThePlayerHasEnough) {
    Meet(R"(["ShopTalk", {"shopConfigArray": ["Pedlar"]}, )" + Bye + "]");
    EXPECT_THAT(offered.costNumList, ElementsAre(25, 60));
    EXPECT_THAT(offered.isSetHalfAlpha, ElementsAre(false, true));
    EXPECT_EQ(Answer(0).size(), 3);
    EXPECT_EQ(Answer(1).size(), 3);  // too expensive
    EXPECT_EQ(hero->money(), 25);
    EXPECT_THAT(Answer(2), ElementsAre("Bye"));
    EXPECT_FALSE(IsTalking());
}

TEST_F(TalkTest, TakesCardsAwayOnceForEachPlayer) {
    const CardConfigRow* cards[] = {CardConfig::Instance->Get("Physics_GrindstoneCard"),
                                    CardConfig::Instance->Get("Physics_QuickHandsCard"),
                                    CardConfig::Instance->Get("Light_HolyShieldCard")};
    std::vector<bool> isOpen;
    *showClearCard = [&](const CardShopConfigRow* row) { isOpen.push_back(row); };
    const std::string ways =
        Thanks + ", " + Bye + R"(, ["NPCTalk", {"index": 5, "talkArray": ["None"]}, ["TalkFinish", {}]],
        ["NPCTalk", {"index": 6, "talkArray": ["Again"]}, ["TalkFinish", {}]]])";
    Meet(R"(["CardShopTalk", {"cardShopConfig": "Remove"}, )" + ways);
    EXPECT_THAT(heard, ElementsAre("+", "+", "+"));
    EXPECT_THAT(Answer(0), ElementsAre("None"));
    PlayFor(2);

    InTick([&] {
        for (auto* card : cards) hero->equipmentManager->PickUpPickUpCard(card, false);
    });
    struct Try {
        const char *message, *line;
    };
    for (const Try& t : {Try{"0$0", "Bye"}, {"0$3", "Bye"}, {"1", "Bye"}, {"2$0", "Thanks"}}) {
        Answer(0);
        EXPECT_THAT(Send(t.message), ElementsAre(t.line)) << t.message;
        PlayFor(2);
    }
    EXPECT_EQ(isOpen, (std::vector<bool>{true, false, true, false, true, false, true, false}));
    ASSERT_EQ(hero->equipmentManager->PickUpCardNum(), 1);
    EXPECT_EQ(hero->equipmentManager->pickUpCardList[0]->row, cards[1]);
    EXPECT_EQ(hero->money(), 30);
    EXPECT_EQ(heard.back(), "Again");
}

TEST_F(TalkTest, PeopleRememberWhomTheyHaveTalkedTo) {
    for (auto [address, tree] : {std::pair{"^^Words.asset", Bye},
                                 {"^^Mind.asset", R"(["SetTalkTree", {"talkTreePath": "^^Words.asset"},
                                                      ["RunningAction", {}]])"}}) {
        AssetPackage::Default().AddMade(
            address, [=, tree = tree] { return std::make_shared<BehaviorTreeAsset>("Tree", tree); });
    }
    AddTemplate("Wanderer", R"({"layer": 16, "parts": ["SerializeData", "LvTransform2D", "FastPhysicsItem",
        "PropertyHolder", "BaseAIController", "NPCTalker"],
        "data": [["PropertyConfig", "Slime"], ["AITree", "^^Mind.asset"]]})");
    npc = Spawn("Wanderer", {9, 9})->GetComponent<NPCTalker>();
    PlayFor(2);
    ASSERT_TRUE(npc->CanTalk());
    InTick([&] { npc->talkedHolderList.insert(hero->index); });
    PlayFor(1);
    EXPECT_THAT(npc->talkedHolderList, ElementsAre(hero->index));
}
