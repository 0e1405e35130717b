/*
 * Feeds server answers to a logged-in account and compares the account before and after as a flat
 * map of names and texts. Most tests go through Expect, which logs in afresh, sends the answer
 * refused, then accepted, then once more, and checks the difference each time. SetUp fills the
 * login message and the price tables that the expected numbers come from. Tests that depend on a
 * sequence of different messages call Receive themselves.
 */
#include "game/account/Town.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/LobbyShop.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Talents.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/WarTokens.h"
#include "game/core/SceneName.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/HotPatchMessages.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/MailMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/SystemMessages.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

// What an answer changes in an account, by name: "card A 2, material 100 90".
using Look = std::map<std::string, std::string>;

// Reports names that are new or have another value; a name that vanished isn't reported. The map
// sorts by text, so "material 100" comes before "material 39" in the expected strings.
std::string Difference(const Look& before, const Look& now) {
    std::string changes;
    for (auto& [name, value] : now) {
        auto old = before.find(name);
        if (old == before.end() || old->second != value)
            changes += (changes.empty() ? "" : ", ") + name + " " + value;
    }
    return changes;
}

// Joins with "+", so 10000 and 10001 become "10000+10001". An empty list gives an empty text,
// which is why some expectations end in a space, like "points ".
std::string Listed(const auto& list) {
    std::string text;
    for (const auto& one : list) text += Text("{0}{1}", text.empty() ? "" : "+", one);
    return text;
}

// An account with a little of everything, and tables with prices for it.
class AnswersTest : public AccountFixture {
protected:
    // The base class goes first: it loads the content's tables, and the rows here have to replace
    // them.
    void SetUp() override {
        AccountFixture::SetUp();
        LoadRows<BaseSettingConfig>({{{"ID", "BaseCardPackage"}, {"Value2", "P1;P2"}},
                                     {{"ID", "BaseRandomCardPackage"}, {"Value2", "P3"}},
                                     {{"ID", "EchoDreamFundID"}, {"Value1", "1"}},
                                     {{"ID", "RefreshVitality"}, {"Value1", "300"}},
                                     {{"ID", "VitalityMax"}, {"Value1", "60"}},
                                     {{"ID", "BloodMageTalentPage"}, {"Value3", "1000;1001;1002"}},
                                     {{"ID", "ResetPropertyPoint"}, {"Value3", "4"}, {"Value4", "5"}},
                                     {{"ID", "ResetTalentPageTalent"}, {"Value3", "0"}, {"Value4", "6"}}});
        LoadRows<CardConfig>({{{"ID", "A"}}, {{"ID", "B"}}, {{"ID", "Free"}}});
        // The price of each step for cards A and B, counted from reaching level 0: 7, then 10 for
        // level 1, then 20 for level 2.
        const Cells card{{"MaterialConfig", "100"}, {"LevelUpNeedMaterialNum", "7;10;20"}};
        auto cardOf = [&](const char* id) {
            Cells row = card;
            row["ID"] = id;
            return row;
        };
        LoadRows<NewCardPackageConfig>({cardOf("A"), cardOf("B"), {{"ID", "Free"}}});
        LoadRows<PetConfig>({{{"ID", "Fox"}}, {{"ID", "Owl"}}});
        // Fox1 prices the step from level 1 to 2 and Fox101 the step from star 1 to 2. The steps
        // after them have no row.
        LoadRows<PetLevelConfig>({{{"ID", "Fox1"}, {"Type", "100;39"}, {"Num", "3;4"}}});
        LoadRows<PetStarLevelConfig>({{{"ID", "Fox101"}, {"Type", "100"}, {"Num", "30"}}});
        LoadRows<TalentConfig>({{{"ID", "7"}}, {{"ID", "9"}}});
        LoadRows<TalentPageConfig>({{{"ID", "1000"}}, {{"ID", "1001"}}, {{"ID", "1002"}}});
        // The only priced talent level: 3 of type 4, the crystals, and 2 of material 100.
        LoadRows<NewTalentLevelConfig>({{{"Level", "10001"}, {"Moneytype", "4;100"}, {"Config", "3;2"}}});
        // Sword can be paid in two ways: 5 of material 100 with 6 of material 39, or 50 of type 0,
        // the diamonds.
        LoadRows<ForgingConfig>({{{"ID", "Sword"},
                                  {"WeaponType", "101"},
                                  {"MaterialType", "100;39"},
                                  {"MaterialNum", "5;6"},
                                  {"MaterialTypeSpecial", "0"},
                                  {"MaterialNumSpecial", "50"}},
                                 {{"ID", "Elixir"}, {"WeaponType", "200"}}});
        // One type and one number for each of the three refreshes: 10 and 20 diamonds, then 30 of
        // material 100.
        LoadRows<OutsideShopConfig>({{{"ID", "Shop"},
                                      {"RefreshTimeNum", "3"},
                                      {"RefreshTimeNumCostType", "0;0;100"},
                                      {"RefreshTimeNumCostNum", "10;20;30"}}});
        LoadRows<AchievementConfig>({{{"ID", "10001"}, {"NeedNum", "1"}, {"OpenTreasureId", "7"}},
                                     {{"ID", "20001"}, {"CardConfig", "A"}}});

        // 2001 is the code of an accepted answer; without it the login would change nothing.
        login.rtCode = 2001;
        login.version = "1.0";
        login.hunterLevel = 7;
        login.moneyData.diamond = login.moneyData.newYearMoney = login.moneyData.crystal = 100;
        // Every balance starts at 100, so an expected number shows the cost directly: 93 means 7
        // were paid.
        for (int id : {39, 100, 2102, 2103, 2109}) {
            MaterialData& material = login.materialData.emplace_back();
            material.id = id;
            material.num = 100;
        }
        NewCardData& own = login.newCardDataArray.emplace_back();
        own.newCardPackageConfig = "A";
        own.level = 1;
        S2C_RoleData& role = login.roleData.emplace_back();
        role.role = "BloodMage";
        role.strengthenId = {10000, 10001};
        login.petdata = {Pet(1, 1)};
        S2C_AchievementData& achievement = login.achievementData.emplace_back();
        achievement.achievementId = 10001;
        achievement.finishNum = 1;
        S2C_MailData& mail = login.mail.emplace_back();
        mail.mailId = 5;
    }

    static S2C_PetData Pet(int level, int star) {
        S2C_PetData pet;
        pet.petid = "Fox";
        pet.petlevel = level;
        pet.petstarlevel = star;
        return pet;
    }

    // Needs at least one mail and one role, since it reads the first of each. The lists of cards,
    // packages, pets and pages may be empty, and what they lack simply has no name in the map.
    Look LookAt() {
        Look look{{"diamonds", std::to_string(user->diamond)},
                  {"stones", std::to_string(user->newYearMoney)},
                  {"stars", std::to_string(user->starNum)},
                  {"crystals", std::to_string(user->crystal)},
                  {"potions", Listed(user->forgingBottleList)},
                  {"rank", std::to_string(user->hunterLevel)},
                  {"treasures", Listed(user->achievementDataRedImageList)},
                  {"head", user->playerHead},
                  {"title", user->playerTitle},
                  {"signed", std::to_string(user->finishDailySign)},
                  {"tasks", std::to_string(user->totalDailyTaskFinishNum)},
                  {"mail", std::to_string(user->mailDataList.at(0).status)}};
        auto add = [&look](const std::string& name, const std::string& value) { look[name] = value; };
        for (auto& [id, num] : user->materialDic) add(Text("material {0}", id), std::to_string(num));
        for (auto& id : user->newCardPackageData.allPlayerHaveCardList)
            add("card " + id, std::to_string(user->newCardPackageData.GetCardLevel(id)));
        for (auto& package : user->packageDataList)
            add("package " + std::string(package.cardPackage), std::to_string(package.level));
        for (auto& pet : user->petDataArray)
            add("pet " + std::string(pet.petid), Text("{0}*{1}", pet.petlevel, pet.petstarlevel));
        const MyRoleData& role = user->roleDataArray.at(0);
        add("skins", Listed(role.skinArray));
        add("skin", std::to_string(role.curSkin));
        add("points", Listed(role.myStrengthenIdList));
        add("talent level", Text("{0}/{1}", role.talentLevel, role.normalTalentLevel));
        // A page shows whether it is worn and then each talent with its level, as in "off 7*2
        // 9*1".
        for (auto& page : role.myTalentPageDataList) {
            std::string talents = page->isWear ? "worn" : "off";
            for (auto& talent : page->myTalentDataList)
                talents += Text(" {0}*{1}", talent->talentId, talent->level);
            add(Text("page {0}", page->row->ID), talents);
        }
        return look;
    }

    // A refused answer changes nothing. An answer that comes twice changes no more than the first time,
    // unless `twice` says what it changes then.
    template <class Answer>
    void Expect(std::function<void(Answer&)> fill, const std::string& changes, const char* twice = nullptr) {
        // Names the message code in a failure, as many calls of Expect in one test share these
        // lines.
        SCOPED_TRACE(std::to_string(Answer::Code));
        Answer answer;
        fill(answer);
        // A new login puts the account back to its starting state, so what an earlier Expect
        // changed doesn't count here. Values that the login doesn't carry, like curForgType, stay.
        Receive(login);
        const Look before = LookAt();
        // The same content with a refusing code must leave no trace.
        answer.rtCode = 4001;
        Receive(answer);
        EXPECT_EQ(Difference(before, LookAt()), "");
        answer.rtCode = 2001;
        Receive(answer);
        EXPECT_EQ(Difference(before, LookAt()), changes);
        Receive(answer);
        // Both differences are taken from the state before the first answer, not between the two.
        // A null twice means the second answer added nothing, whereas an empty text would mean
        // that it undid the change.
        EXPECT_EQ(Difference(before, LookAt()), twice ? twice : changes);
    }

    S2C_Login login;
};

TEST_F(AnswersTest, HeroesGrowAndPayOnce) {
    Expect<S2C_UseSkin>(
        [](auto& it) {
            it.role = "BloodMage";
            it.skin = 2;
        },
        "skin 2");
    Expect<S2C_UnlockSkin>(
        [](auto& it) {
            it.role = "BloodMage";
            it.skin = 2;
            // Balances in an answer replace those of the account. The other two are therefore sent
            // as 100, or they would appear in the difference.
            it.moneyData.diamond = 40;
            it.moneyData.newYearMoney = it.moneyData.crystal = 100;
        },
        "diamonds 40, skins 2");
    Expect<S2C_UnlockSkin>([](auto& it) { it.role = "Nobody"; }, "");
    // Every answer adds the point once more, so here a repeated message does count twice.
    Expect<S2C_AddPropertyPoint>(
        [](auto& it) {
            it.role = "BloodMage";
            it.strengthenId = 10001;
        },
        "points 10000+10001+10001", "points 10000+10001+10001+10001");
    // Takes 5 of type 4 each time, as the ResetPropertyPoint row says, and empties the points.
    Expect<S2C_ResetPropertyPoint>([](auto& it) { it.role = "BloodMage"; }, "crystals 95, points ",
                                   "crystals 90, points ");
    // The first answer pays row 10001. The second finds no row 10002: the level still rises to 2,
    // nothing is paid, and the missing row is logged.
    Expect<S2C_LevelUpNewTalent>([](auto& it) { it.role = "BloodMage"; },
                                 "crystals 97, material 100 98, talent level 1/0",
                                 "crystals 97, material 100 98, talent level 2/0");  // without a price
    EXPECT_THAT(errors, testing::Contains(testing::HasSubstr("NewTalentLevelConfig 10002")));
}

TEST_F(AnswersTest, TalentsAreLearnedOnPagesThatComeWithTheFirstUse) {
    // The list names a talent once per level: 7 twice gives 7*2, 9 once gives 9*1. 11 has no row
    // in TalentConfig and is dropped.
    auto learn = [](std::vector<int> talents) {
        return [talents](S2C_LearnNewTalent& it) {
            it.role = "BloodMage";
            it.talentPageId = 1001;
            it.talentIdArray = talents;
        };
    };
    auto wear = [](S2C_WearTalenPage& it) {
        it.role = "BloodMage";
        it.talentPageId = 1001;
    };
    // The login brings no pages, so the first answer creates all three from the
    // BloodMageTalentPage setting and they all show up as new.
    Expect<S2C_WearTalenPage>(wear, "page 1000 off, page 1001 worn, page 1002 worn");
    Expect<S2C_LearnNewTalent>(learn({7, 7, 9, 11}), "page 1000 worn, page 1001 off 7*2 9*1, page 1002 worn");

    TalentPageData page;
    page.id = 1001;
    S2C_TalentData& talent = page.talentDataArray.emplace_back();
    talent.talentId = 7;
    talent.level = 1;
    // From here the login brings the pages itself, each with talent 7 at level 1, so only real
    // changes show.
    login.roleData[0].talentPageArray = {page, page, page};
    login.roleData[0].talentPageArray[0].id = 1000;
    login.roleData[0].talentPageArray[2].id = 1002;
    // The list replaces what was learned instead of adding to it: 7*1 becomes 7*2, not 7*3, and
    // stays so the second time.
    Expect<S2C_LearnNewTalent>(learn({7, 7}), "page 1001 off 7*2");
    Expect<S2C_WearTalenPage>(wear, "page 1001 worn 7*1, page 1002 worn 7*1");
    // Costs 6 diamonds per answer, 100 to 94 to 88, and leaves the page without talents.
    Expect<S2C_ResetNewTalent>(
        [](auto& it) {
            it.role = "BloodMage";
            it.talentPageId = 1000;
        },
        "diamonds 94, page 1000 off", "diamonds 88, page 1000 off");
}

TEST_F(AnswersTest, APromotionSwallowsTheBalancesThatFollow) {
    Receive(login);
    S2C_LevelUpHunter promotion;
    promotion.rtCode = 2001;
    promotion.curHunterLevel = 8;
    Receive(promotion);
    // The login put the rank at 7. The promotion raises it to 8 and makes the game send one
    // message of its own.
    EXPECT_EQ(user->hunterLevel, 8);
    EXPECT_EQ(peer->Sent<C2S_Smashegg>().size(), 1u);
    S2C_RefreshPlayerData balances;
    // Four types but three numbers: diamonds become 3, material 100 becomes 4, and type 4 at the
    // end has no number, so crystals stay at 100.
    balances.type = {0, 100, 7, 4};
    balances.Num = {3, 4, 5};
    Receive(balances);
    // The first balances after a promotion are dropped and the second ones count.
    EXPECT_EQ(user->diamond, 100);
    Receive(balances);
    EXPECT_EQ(user->diamond, 3);
    EXPECT_EQ(user->materialDic[100], 4);
    EXPECT_EQ(user->crystal, 100);

    // A login after the promotion ends the waiting. Otherwise these balances would be dropped and
    // the diamonds would still read 100.
    Receive(promotion);
    Receive(login);  // has them all
    Receive(balances);
    EXPECT_EQ(user->diamond, 3);
}

TEST_F(AnswersTest, AchievementsAndTheOneThatIsWorn) {
    Expect<S2C_OpenAchievementTreasure>([](auto& it) { it.wearAchievementId = 10001; }, "treasures 0+0");
    Expect<S2C_ChangePlayerHead>([](auto& it) { it.newHead = "10002"; }, "head 10002");
    Expect<S2C_ChangePlayerTitle>([](auto& it) { it.newTitle = "T"; }, "title T");
    Expect<S2C_ChangePlayerTitle>([](auto&) {}, "");
    Expect<S2C_OpenMailTreasure>([](auto& it) { it.mailId = 5; }, "mail 2");
    // The account has only mail 5, so an answer about another one changes nothing.
    Expect<S2C_OpenMailTreasure>([](auto& it) { it.mailId = 6; }, "");

    Receive(login);
    S2C_WearAchievement wear;
    wear.rtCode = 2001;
    // Wears one achievement, changes to another and then takes it off with 0, which leaves no row.
    // The flag of 10001 has to fall as soon as 20001 is worn.
    for (int id : {10001, 20001, 0}) {
        wear.wearAchievementId = id;
        Receive(wear);
        EXPECT_EQ(user->curWearAchievementRow ? user->curWearAchievementRow->ID : 0, id);
        EXPECT_EQ(user->achievementDataDic[10001].isWear, id == 10001);
    }
}

TEST_F(AnswersTest, CardsCostTheirLevelOnce) {
    auto level = [](const char* id, int to) {
        return [=](S2C_LevelCard& it) {
            it.newCardPackageConfig = id;
            it.level = to;
        };
    };
    // A rises from 1 to 2 for 20, so 80 are left. B is new at level 0 and costs the first step of
    // 7.
    Expect<S2C_LevelCard>(level("A", 2), "card A 2, material 100 80");
    Expect<S2C_LevelCard>(level("B", 0), "card B 0, material 100 93");
    // Its row names no material, so the card comes without a payment.
    Expect<S2C_LevelCard>(level("Free", 0), "card Free 0");

    Receive(login);
    const Look before = LookAt();
    Room_ForKelvo all;
    // The two arrays belong together by position. B comes twice, at level 0 and then at 1, and
    // Free has no level and is left out.
    all.strArray = {"A", "B", "B", "Free"};
    all.intArray = {2, 0, 1};
    Receive(all);
    EXPECT_EQ(Difference(before, LookAt()), "");
    // This message carries its result code in type, so nothing happened above while it wasn't set.
    all.type = 2001;
    for (int i = 0; i < 2; i++) {
        Receive(all);
        // A to level 2 costs 20, B costs 7 for level 0 and 10 for level 1: 100 - 37 = 63. The
        // second delivery finds the levels reached and takes nothing.
        EXPECT_EQ(Difference(before, LookAt()), "card A 2, card B 1, material 100 63");
    }
}

TEST_F(AnswersTest, PackagesStandInTheOrderOfTheSettings) {
    // Sent out of order on purpose. The settings name P1 and P2 as base packages and then P3 as a
    // random one; X is in neither and goes last.
    for (const char* id : {"P3", "X", "P1"}) login.cardPackageArray.emplace_back().cardPackage = id;
    auto order = [&] {
        std::vector<std::string> ids;
        for (auto& package : user->packageDataList) ids.push_back(package.cardPackage);
        return ids;
    };
    Receive(login);
    EXPECT_THAT(order(), ElementsAre("P1", "P3", "X"));
    Expect<S2C_LevelUpCardPackage>(
        [&](auto& it) {
            it.packageData.cardPackage = "P2";
            it.packageData.level = 1;
            // Sends the login's balances back, so that only the package shows in the difference.
            it.moneyData = login.moneyData;
        },
        "package P2 1");
    // A package that comes later is put in its place between the others, not at the end.
    EXPECT_THAT(order(), ElementsAre("P1", "P2", "P3", "X"));
}

TEST_F(AnswersTest, PetsCostTheirStepOnceAndThenTheBalancesCount) {
    // Type 1 raises the level and type 0 the star. Diamonds come from the answer's balances, while
    // the materials are taken by the price table.
    auto upgrade = [this](int type, S2C_PetData pet) {
        return [=, this](S2C_UpgradePet& it) {
            it.petId = "Fox";
            it.type = type;
            it.petDataArray = {pet};
            it.moneyData = login.moneyData;
            it.moneyData.diamond = 90;
        };
    };
    // Level 1 to 2 costs 3 of material 100 and 4 of material 39. The same answer again finds the
    // pet at level 2 already and takes nothing.
    Expect<S2C_UpgradePet>(upgrade(1, Pet(2, 1)),
                           "diamonds 90, material 100 97, material 39 96, pet Fox 2*1");
    // Star 1 to 2 costs 30 of material 100, leaving 70.
    Expect<S2C_UpgradePet>(upgrade(0, Pet(1, 2)), "diamonds 90, material 100 70, pet Fox 1*2");
    Expect<S2C_UpgradePet>(upgrade(1, Pet(3, 1)), "diamonds 90, pet Fox 3*1");  // no row tells the price
}

TEST_F(AnswersTest, ForgingTakesItsRecipeAndTheTownHandsItOver) {
    // Takes the place of the running town and writes down what it is handed.
    struct : Town {
        void TakeWeapon(const std::string& id) override { given += "weapon " + id + " "; }
        void TakePotion(const std::string& id, int) override { given += "potion " + id + " "; }
        void Open() { running = this; }
        void Close() { running = nullptr; }
        std::string given;
    } town;
    town.Open();
    auto forge = [](const char* id) { return [id](S2C_Forging& it) { it.ForgingItemId = id; }; };
    // Forging the same thing twice is two purchases, so the second answer pays the recipe again.
    Expect<S2C_Forging>(forge("Sword"), "material 100 95, material 39 94", "material 100 90, material 39 88");
    // Switches to the special price of 50 diamonds: 100 to 50 to 0. The login in Expect doesn't
    // reset it.
    user->curForgType = 1;
    Expect<S2C_Forging>(forge("Sword"), "diamonds 50", "diamonds 0");
    Expect<S2C_Forging>(forge("Elixir"), "potions Elixir", "potions Elixir+Elixir");
    Expect<S2C_Forging>(forge("Gone"), "");
    // The town is a local object, so it must be closed before it goes, or running would point at
    // nothing.
    town.Close();
    // Two Sword tests with two accepted answers each make four weapons, and Elixir adds two
    // potions. Refused answers and the unknown item hand over nothing.
    EXPECT_EQ(town.given, "weapon Sword weapon Sword weapon Sword weapon Sword potion Elixir potion Elixir ");
}

TEST_F(AnswersTest, ModesTakeFreeEntriesFirst) {
    auto enter = [](const char* mode) { return [mode](S2C_EnterAffixation& it) { it.affixationId = mode; }; };
    // Each of these modes takes one from a material of its own, and a second answer is a second
    // entry.
    Expect<S2C_EnterAffixation>(enter("SkyBattle"), "material 2102 99", "material 2102 98");
    Expect<S2C_EnterAffixation>(enter("DreamDrama"), "material 2103 99", "material 2103 98");
    Expect<S2C_EnterAffixation>(enter("EchoDream"), "material 2109 99", "material 2109 98");
    // Neither a mode without such a material here nor an unknown mode takes anything.
    Expect<S2C_EnterAffixation>(enter("SeasonAdventure"), "");
    Expect<S2C_EnterAffixation>(enter("Gone"), "");
    // Leaves a single material in the login, turned into 2 of number 2104, which the two entries
    // use up.
    login.materialData.resize(1);
    login.materialData[0].id = 2104;
    login.materialData[0].num = 2;
    Expect<S2C_EnterAffixation>(enter("ActivitySpecial"), "material 2104 1", "material 2104 0");
}

TEST_F(AnswersTest, ShopsAndExchanges) {
    auto refresh = [](int left) {
        return [left](S2C_RefreshShop& it) {
            it.outsideShopConfig = "Shop";
            it.refreshTimeNumLeft = left;
        };
    };
    // The price follows from how many refreshes are left of 3: with 2 left the first was used, for
    // 10 diamonds; with 0 left the third, for 30 of material 100.
    Expect<S2C_RefreshShop>(refresh(2), "diamonds 90", "diamonds 80");
    Expect<S2C_RefreshShop>(refresh(0), "material 100 70", "material 100 40");
    // All 3 are left, so none was used and there is no price to take.
    Expect<S2C_RefreshShop>(refresh(3), "");
    Expect<S2C_ExplicitItemExchange>(
        [](auto& it) {
            // Three types and two numbers: 39 has none and is skipped. An exchange adds, so
            // diamonds rise by 6 and material 100 by 5.
            it.itemData.typeArray = {100, 0, 39};
            it.itemData.numArray = {5, 6};
        },
        "diamonds 106, material 100 105", "diamonds 112, material 100 110");

    S2C_ShopList shop;
    shop.rtCode = 2001;
    shop.outsideShopConfig = "MagicShop";
    shop.shopDataArray.emplace_back().num = 1;
    Receive(shop);
    EXPECT_TRUE(user->IsFreeGoods);
    // The mark follows the latest list, so an empty one clears it again.
    shop.shopDataArray.clear();
    Receive(shop);
    EXPECT_FALSE(user->IsFreeGoods);
}

TEST_F(AnswersTest, TasksAreAsTheyWereToldLast) {
    S2C_DailyTaskData task;
    task.taskId = 3;
    // The same task stands in the daily and the weekly list, and one message has to reach both.
    login.dailyTaskData = login.weeklyActivityData.weeklyTaskData = {task};
    login.hunterLevel = 8;
    Receive(login);
    for (int num : {3, 5}) {
        task.num = num;
        Receive(task);
    }
    // The told number replaces the old one: 5, not 3 + 5.
    EXPECT_EQ(user->dailyTaskDataArray[0].num, 5);
    EXPECT_EQ(user->weeklyActivityData.weeklyTaskData[0].num, 5);
    EXPECT_TRUE(peer->Sent<C2S_PlayerReturn>().empty());
    user->playerReturnData.isPlayerReturn = true;
    Receive(task);
    // Task news makes the game ask about the player's return only while that flag is set.
    EXPECT_EQ(peer->Sent<C2S_PlayerReturn>().size(), 1u);

    Expect<S2C_ReceiveDailyTask>(
        [](auto& it) {
            it.diamond = 120;
            // Repeats the login's value, since this answer replaces both balances. The count of
            // finished tasks instead rises with each answer.
            it.newYearMoney = 100;
            it.taskId = 100001;
        },
        "diamonds 120, tasks 1", "diamonds 120, tasks 2");
    Expect<S2C_DailySign>([](auto&) {}, "signed 1", "signed 2");
}

TEST_F(AnswersTest, TheFirstPurchaseIsMarkedUntilTheDaysGiftIsTaken) {
    auto isTaken = [&](int day, int bought, std::vector<int> taken) {
        S2C_FirstRechargeInfoData info;
        info.rtCode = 2001;
        info.day = day;
        info.curHasBuy = bought;
        info.getType = taken;
        Receive(info);
        EXPECT_EQ(user->firstRechargeDay, day);
        return user->isGetFirtRecharge;
    };
    // Nine marks with only the first set. Day 1 of purchase 1 reads that one; another day or
    // purchase reads a 0 and so isn't taken yet.
    const std::vector<int> first{1, 0, 0, 0, 0, 0, 0, 0, 0};
    EXPECT_TRUE(isTaken(1, 1, first));
    EXPECT_FALSE(isTaken(2, 1, first));
    EXPECT_FALSE(isTaken(1, 2, first));
    // No purchase, day 0, a day past the marks and an empty list all count as taken, so nothing is
    // left to mark.
    EXPECT_TRUE(isTaken(2, 0, first));
    EXPECT_TRUE(isTaken(0, 1, first));
    EXPECT_TRUE(isTaken(4, 3, first));
    EXPECT_TRUE(isTaken(1, 3, {}));
}

TEST_F(AnswersTest, AFriendsAnswerStopsNoFight) {
    S2C_FriendConfirmTarget answer;
    answer.result = true;
    for (const char* scene : {"Lobby", "Pond"}) {
        SceneName::AfterSceneUnloaded(scene);
        Receive(answer);
        hand.Wait(0.5);
        EXPECT_THAT(Ui::Dump(), testing::HasSubstr("添加好友成功"));
        // The notice shows in both scenes but covers the scene only in the lobby; during a run it
        // must not block the player.
        EXPECT_EQ(Ui::CoversScene(), SceneName::IsLobby()) << scene;
        // Hides the notice and waits, so that the next scene doesn't find the old text still on
        // screen.
        UINotificationUtil::HideNotification(UINotificationUtil::BaseNotificationPath);
        hand.Wait(3);
    }
}

TEST_F(AnswersTest, HeroesAreFoundByTheKeysOfTheirRows) {
    LoadRows<PropertyConfig>({{{"ID", "BloodMage"}}, {{"ID", "BloodMage5"}}});
    // The key is the hero's name followed by the level, and level 0 adds no digit: index 0 at
    // level 5 is "BloodMage5". A level without a row gives null.
    EXPECT_EQ(user->GetPropertyConfig(0, 0)->ID, "BloodMage");
    EXPECT_EQ(user->GetPropertyConfig(0, 5)->ID, "BloodMage5");
    EXPECT_EQ(user->GetPropertyConfig(0, 6), nullptr);
    // The way back from key to index and level. A key without digits is level 0, and an unknown
    // name gives -1 for both.
    for (auto [key, index, level] : {std::tuple("Bowman3", 1, 3), {"Bubble", 4, 0}, {"Pond", -1, -1}}) {
        int foundIndex, foundLevel;
        user->GetCharacterIndexAndLevel(key, foundIndex, foundLevel);
        EXPECT_EQ(std::pair(foundIndex, foundLevel), std::pair(index, level)) << key;
    }
    login.roleData[0].roleLevel = 5;
    Receive(login);
    // The role's level from the login picks the row, so level 5 leads to BloodMage5.
    EXPECT_EQ(user->GetCharacterCurPropertyConfig()->ID, "BloodMage5");

    LoadRows<SeasonWarTokenConfig>({{{"ID", "1"}, {"SeasonIndex", "1"}},
                                    {{"ID", "2"}, {"SeasonIndex", "2"}},
                                    {{"ID", "3"}, {"SeasonIndex", "2"}}});
    user->warTokenData.seasonIndex = 2;
    // Of the three rows, two carry season index 2, and both are returned.
    EXPECT_EQ(user->GetSeasonRow().size(), 2u);
}

}  // namespace
