/*
 * Tests how tables are read from text, linked with each other, changed for a time by the server
 * and checked for wrong keys. A text has one row per line, with $ between cells and ; between the
 * entries of a list. ConfigManager::Init fills the tables, which are then reached through their
 * static Instance, and ConfigHelper answers from them. Tables outlive a test, so the fixture drops
 * them before and after it, and a test must call Init before it looks up rows.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Jobs.h"
#include "engine/base/Kept.h"
#include "engine/base/Text.h"
#include "engine/world/SceneLoader.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/ChangeConfigValueManager.h"
#include "game/config/CheckTables.h"
#include "game/config/ConfigHelper.h"
#include "game/config/ConfigMap.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "tests/game/config/TextsOfTables.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

struct ConfigManagerTest : testing::Test {
    ConfigManagerTest() { KeptBase::End(Lifetime::Process); }  // other tests leave their tables behind
    ~ConfigManagerTest() override {
        // The number of workers outlives a test as well, and one test raises it.
        Jobs::SetWorkers(0);
        KeptBase::End(Lifetime::Process);
    }
};

// A row of CardConfig with an id and the two other columns that these tests need.
std::string Card(std::string_view id, std::string_view extraCards = "", std::string_view icon = "") {
    // The id is cell 0, the extra cards are cell 3 and the icon is cell 6: Card("A", "Extra")
    // gives A$$$Extra and twelve empty cells. The number of separators has to fit the columns of
    // CardConfig, as a row that ends early is refused.
    return Text("{0}$$${1}$$${2}$$$$$$$$$\n", id, extraCards, icon);
}

TEST_F(ConfigManagerTest, LoadsEverythingOnceOrNothingAtAll) {
    TextsOfTables texts{{"SampleConfig", "1$first$$$$$"}};
    texts.missing = "WeaponConfig";
    // One missing text is enough to keep out all tables, even those whose texts are fine.
    EXPECT_ANY_THROW(ConfigManager::Init(texts, false));
    EXPECT_THAT(ConfigManager::configDic(), IsEmpty());
    EXPECT_EQ(SampleConfig::Instance, nullptr);

    texts.missing = "";
    // The failed try may have counted loads, so counting starts anew. With false, the second Init
    // finds the tables there and loads nothing.
    texts.loads = 0;
    ConfigManager::Init(texts, false);
    ConfigManager::Init(texts, false);
    EXPECT_EQ(texts.loads, std::ssize(ConfigMap::list()));
    EXPECT_EQ(ConfigManager::configDic().size(), ConfigMap::list().size());
    const auto* row = SampleConfig::Instance->Get(1);

    // If a text is bad, or if tables don't fit together, all tables stay in use as they are.
    texts.texts = {{"SampleConfig", "1$second$$$$$"}, {"WeaponConfig", "bad"}};
    EXPECT_ANY_THROW(ConfigManager::Init(texts, true));
    // The texts can be read now, but BaseSettingConfig lacks the two package rows that other
    // tables rely on, so Init still throws. They are added below.
    texts.texts.erase("WeaponConfig");
    EXPECT_ANY_THROW(ConfigManager::Init(texts, true));
    EXPECT_EQ(SampleConfig::Instance->Get(1), row);

    texts.texts["BaseSettingConfig"] = "BaseCardPackage$$$$$\nBaseRandomCardPackage$$$$$";
    ConfigManager::Init(texts, true);
    EXPECT_EQ(SampleConfig::Instance->Get(1)->Name, "second");
    EXPECT_EQ(row->Name, "first");  // old rows stay valid for code that holds them
}

TEST_F(ConfigManagerTest, TakesTheGamesOwnTextsFromTheAssets) {
    AssetPackage::Default().AddFolder("content/tables");
    AssetLoadConfig texts(UnloadChoice::UnloadImmediately);
    ConfigManager::Init(texts, false);
    EXPECT_TRUE(BaseSettingConfig::Instance->ContainsKey("BaseCardPackage"));
    World::Quit();
    AssetPackage::Default().Clear();
}

TEST_F(ConfigManagerTest, TheDigestOfAllTablesIsTheSameInEveryRun) {
    TextsOfTables texts{{"SampleConfig", "1$a$2$0.5$3$4;5$1"}};
    auto digest = [&](int workers) {
        // With several workers the tables may be finished in varying order, which must not show in
        // the digest. The true below makes Init read them again each time.
        Jobs::SetWorkers(workers);
        ConfigManager::Init(texts, true);
        return ConfigHelper::GetAllConfigName();
    };
    const std::string expected = digest(0);
    for (int workers : {1, 8, 8, 8}) EXPECT_EQ(digest(workers), expected);
    // Just the last cell differs, and that must be enough to change the digest.
    texts.texts["SampleConfig"] = "1$a$2$0.5$3$4;5$0";
    EXPECT_NE(digest(8), expected);
}

TEST_F(ConfigManagerTest, KnowsWhichCardsBelongTogether) {
    TextsOfTables texts{
        {"BaseSettingConfig", "BaseCardPackage$$Pack$$$\nBaseRandomCardPackage$$$$$"},
        {"CardConfig", Card("A", "Extra") + Card("B") + Card("C12") + Card("Extra")},
        {"CardComboConfig", "1$$A;B$$$$$$$\n2$$B;B;C12$$$$$$$"},
        {"NewCardPackageConfig", "A$$$$$$$$$$$$$"},
        {"CardPackageConfig",
         "Pack$A$$$;Other$$$$1$5$\n"
         "Pack1$B;C12;A$$$$$$$2$6$\n"
         "Pack3$A$$$$$$$$$\n"
         "Other$B$$$$$$$$$\n"},
    };
    ConfigManager::Init(texts, false);

    // Once for combo 1 and twice for combo 2, which names B two times. CardComboAll still names
    // C12 just once and leaves out B itself.
    EXPECT_EQ(ConfigHelper::GetCardComboRowList("B").size(), 3);
    EXPECT_THAT(ConfigHelper::CardComboAll("B"), ElementsAre("A", "C12"));
    EXPECT_THAT(ConfigHelper::CardComboAll("Extra"), IsEmpty());
    EXPECT_EQ(ConfigHelper::IsExtraCard("Extra"), CardConfig::Instance->Get("A"));
    EXPECT_EQ(ConfigHelper::IsExtraCard("A"), nullptr);
    // Extra has no row in NewCardPackageConfig and is found through A, whose extra card it is. B
    // has no row there and belongs to no other card.
    EXPECT_EQ(ConfigHelper::GetOriginCardPackage("Extra")->ID, "A");
    EXPECT_EQ(ConfigHelper::GetOriginCardPackage("B"), nullptr);

    // The levels of Pack are the rows Pack and Pack1. Their numbers must run on without a gap:
    // there is no Pack2, so Pack3 does not count and level 1 is the highest.
    const auto& pack = ConfigHelper::CardPackageLevelDataList().at("Pack");
    EXPECT_THAT(pack.moneyNumList, ElementsAre(5, 6));
    EXPECT_FALSE(pack.IsMaxLevel(0));
    EXPECT_TRUE(pack.IsMaxLevel(1));
    ASSERT_EQ(pack.cardListList[0].size(), 3);  // A, B of the other package, and an empty place
    EXPECT_EQ(pack.cardListList[0][1].baseCardId, "B");
    EXPECT_EQ(pack.cardListList[0][2].cardRow, nullptr);
    // C12 is split into the card C and its level 12.
    EXPECT_EQ(pack.cardListList[1][1].baseCardId, "C");
    EXPECT_EQ(pack.cardListList[1][1].level, 12);

    // Both A and D would now bring Extra, so it would have no single owner, and the tables are
    // refused.
    texts.texts["CardConfig"] += Card("D", "Extra");
    EXPECT_ANY_THROW(ConfigManager::Init(texts, true));
}

TEST_F(ConfigManagerTest, RewardBoxesShowTheirItemsUnlessTheirTextSaysOtherwise) {
    TextsOfTables texts{
        {"NewTreasureConfig", "1$$$7;8$$9$own$9$$1\n2$$$7$$9$own$9$$0"},
        {"NewTreasureItemConfig", "7$$2;3$$5;6\n8$$4$x$1"},
    };
    ConfigManager::Init(texts, false);
    // Box 1 ends with 1 and shows its items 7 and 8. The first entry of each list counts: item 7
    // has the types 2;3 and the numbers 5;6 and gives 2 and 5. Box 2 ends with 0 and shows its own
    // text.
    const auto* box = NewTreasureConfig::Instance->Get(1);
    EXPECT_THAT(box->ForUIType, ElementsAre(2, 4));
    EXPECT_THAT(box->ForUIConfig, ElementsAre("", "x"));
    EXPECT_THAT(box->ForUINum, ElementsAre(5, 1));
    EXPECT_THAT(NewTreasureConfig::Instance->Get(2)->ForUIConfig, ElementsAre("own"));
}

// The icons of all cards after their ids.
std::string Icons() {
    std::string all;
    for (const auto& row : CardConfig::Instance->rowList()) all += row.ID + row.Icon + " ";
    return all;
}

TEST_F(ConfigManagerTest, RowsChangeAsLongAsTheServerSaysSo) {
    // A change row names a table, the kind of its keys (0 for text, 1 for whole numbers), the row
    // to change and the row whose values it takes.
    auto texts = std::make_shared<TextsOfTables>(TextsOfTables{
        {"CardConfig", Card("A", "", "a") + Card("B", "extra", "b") + Card("C", "", "c")},
        {"NewTreasureConfig", "1$10$$$$$$$$\n2$20$$7$$$$$$1"},
        {"NewTreasureItemConfig", "7$$2;3$$5;6"},
        {"ChangeBaseSettingConfig",
         "AB$CardConfig$0$A$B$$$\n"
         "BC$CardConfig$0$B$C$$$\n"
         "box$NewTreasureConfig$1$$$1$2$\n"
         "wrongKeys$CardConfig$1$A$B$$$\n"
         "noRow$CardConfig$0$A$none$$$\n"},
    });
    ConfigManager::Init(*texts, false);
    const std::string digests = ConfigHelper::GetAllConfigName();
    const auto* held = CardConfig::Instance->Get("A");

    // The number after an id is the last moment at which the change holds: at 100, AB with 100
    // still counts and BC with 99 is over. The last three cannot be carried out and are passed
    // over without an error.
    ChangeConfigValueManager::ChangeConfig(
        100, {{"AB", 100}, {"BC", 99}, {"box", 200}, {"wrongKeys", 200}, {"noRow", 200}, {"unknown", 200}},
        texts);
    EXPECT_EQ(Icons(), "Ab Bb Cc ");
    // A change alters the row in place, so code that holds it sees the new value. A reload makes
    // new rows instead.
    EXPECT_EQ(held->Icon, "b");
    EXPECT_EQ(NewTreasureConfig::Instance->Get(1)->Rarity, 20);
    // Two rows now name the same extra card; boxes must still show their contents.
    EXPECT_THAT(NewTreasureConfig::Instance->Get(1)->ForUIType, ElementsAre(2));

    // The same announcement may come several times. Each change uses the values with which its row was
    // delivered.
    for (int login = 0; login < 2; login++) {
        // A takes b, the delivered icon of B, and not the c that B has now. box is no longer
        // named, so its rarity goes back to 10.
        ChangeConfigValueManager::ChangeConfig(150, {{"AB", 200}, {"BC", 200}}, texts);
        EXPECT_EQ(Icons(), "Ab Bc Cc ");
        EXPECT_EQ(NewTreasureConfig::Instance->Get(1)->Rarity, 10);
    }
    // The digest stands for the texts as they were loaded, so changes on top of them leave it
    // alone.
    EXPECT_EQ(ConfigHelper::GetAllConfigName(), digests);
}

TEST_F(ConfigManagerTest, ARunKeepsTheRowsItBeganWith) {
    auto texts = std::make_shared<TextsOfTables>(TextsOfTables{
        {"CardConfig", Card("A", "", "a") + Card("B", "", "b")},
        {"ChangeBaseSettingConfig", "AB$CardConfig$0$A$B$$$\nBA$CardConfig$0$B$A$$$\n"},
    });
    ConfigManager::Init(*texts, false);
    auto enter = [](const std::string& scene) {
        SceneName::AfterSceneUnloaded(scene);
        SceneLoader::On().afterUnload.Raise("", scene);
    };
    enter("Stage_01");
    // Announcements wait until the run is over, and a newer one replaces the one before. AB is
    // therefore dropped, and in the lobby only BA takes effect and gives B the icon a.
    ChangeConfigValueManager::ChangeConfig(100, {{"AB", 200}}, texts);
    ChangeConfigValueManager::ChangeConfig(100, {{"BA", 200}}, texts);  // the connection was lost once more
    enter("Stage_02");
    EXPECT_EQ(Icons(), "Aa Bb ");
    enter("Lobby");
    EXPECT_EQ(Icons(), "Aa Ba ");
}

TEST_F(ConfigManagerTest, TheCheckOfAllTextsNamesEachWrongKey) {
    // The gift pack pairs types and configs by position. 7 with B lacks a row in two tables and
    // gives two messages; 30 looks for 9, x and 0 in NewTreasureConfig. 5, 3 and 0 have an empty
    // config and are looked up in MaterialConfig by the type itself, where only 5 exists.
    TextsOfTables texts{
        {"CardConfig", Card("A") + Card("C", "A;lost")},
        {"GiftpackConfig", "1$7;7;30;5;3;0;30;30$A;B;9;;;;x;0$$$$$$$$$$$$$$$$$$"},
        {"MaterialConfig", "5$$$$$$$$$$$$"},
        {"NewCardPackageConfig", "A$$$$$$$$$$$$$"},
        {"ShopConfig", "1$3;8$A;x$$$$$$$$$"},
        {"ShopRandomConfig", "2$1;1$500;300;200\n3$1;1$500;500"},
        {"TreasureConfig", "t$$3$A;C$$$$$$$$$$$$$$$$$$"},
        {"WeaponConfig", "w$^^Sword.prefab$none$$$$$"},
    };
    // Row 2 of ShopRandomConfig has three probabilities for a list of two, while row 3 fits.
    // TreasureConfig has one type for two ids, so C is left without one. The weapon's prefab is
    // not looked for, as no content is passed here.
    EXPECT_THAT(
        CheckTables(texts),
        UnorderedElementsAre("CardConfig.txt:2: ExtraCardComboCardConfig: CardConfig has no row \"lost\"",
                             "GiftpackConfig.txt:1: Config: NewCardPackageConfig has no row \"B\"",
                             "GiftpackConfig.txt:1: Config: CardConfig has no row \"B\"",
                             "GiftpackConfig.txt:1: Config: NewTreasureConfig has no row \"9\"",
                             "GiftpackConfig.txt:1: Config: NewTreasureConfig has no row \"x\"",
                             "GiftpackConfig.txt:1: Config: NewTreasureConfig has no row \"0\"",
                             "GiftpackConfig.txt:1: Config: MaterialConfig has no row \"0\"",
                             "GiftpackConfig.txt:1: Config: MaterialConfig has no row \"3\"",
                             "ShopConfig.txt:1: ItemId: no item has the type 8",
                             "ShopRandomConfig.txt:1: Probability: no list of the row is as long",
                             "TreasureConfig.txt:1: ItemId: \"C\" has no type",
                             "WeaponConfig.txt:1: SkillHolder: SkillHolderConfig has no row \"none\""));

    // The check also names what the content lacks.
    AssetPackage content;
    // The check asks only whether a name exists, so nothing needs to lie behind it.
    for (const char* name : {"^^Coin.prefab", "Pond"}) content.AddMade(name, nullptr);
    // Coin and Pond are found. Heap may do without a prefab in GoldConfig, but then GoldFallConfig
    // cannot let it fall.
    texts.texts = {{"BaseSettingConfig", "BaseCardPackage$$$$$\nBaseRandomCardPackage$$$$$"},
                   {"GoldConfig", "Coin$^^Coin.prefab$$$$$$\nGem$^^Gem.prefab$$$$$$\nHeap$$60$$$$$"},
                   {"GoldFallConfig", "Few$$Coin;Heap$1;1$1;1;1;1$"},
                   {"MapRandomConfig", "0_0_0$1;1$Pond;Lake$"}};
    EXPECT_THAT(CheckTables(texts, &content),
                UnorderedElementsAre("GoldConfig.txt:2: PrefabName: the content has no ^^Gem.prefab",
                                     "GoldFallConfig.txt:1: Gold: \"Heap\" has no template that could fall",
                                     "MapRandomConfig.txt:1: NextSceneName: the content has no Lake"));

    // B$ has two cells, and IsLock is the third column. As long as a text cannot be read, links
    // are not checked: the lack of BaseSettingConfig rows, which the last expectation names, is
    // not reported here.
    texts.texts = {{"CardConfig", Card("A") + "B$"}, {"SampleConfig", "x$$$$$$"}};
    EXPECT_THAT(CheckTables(texts), ElementsAre("CardConfig.txt:2: IsLock: the row ends before this column",
                                                "SampleConfig.txt:1: ID: xCan not Translate To int"));
    texts.texts = {{"FundGiftInfoConfig", "1$$$$$$$$$$$$"}};
    EXPECT_THAT(CheckTables(texts), ElementsAre("FundGiftInfoConfig.txt:1: more cells than columns"));
    texts.texts = {};
    EXPECT_THAT(CheckTables(texts), ElementsAre("BaseSettingConfig BaseCardPackage 找不到"));
}

}  // namespace
