#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kept.h"
#include "engine/base/Text.h"
#include "game/config/ConfigMap.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Seasons.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "tests/TestFolder.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

std::string MessageOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "nothing thrown";
}

// ValueFor gives each row and column a value of its own. CellFor writes a value as the text of a cell.
template <class T>
T ValueFor(int row, int column) {
    if constexpr (std::is_same_v<T, std::string>) {
        return Text("文{0}_{1}", row, column);
    } else if constexpr (std::is_arithmetic_v<T>) {
        return static_cast<T>(row * 200 + column);
    } else {
        return {ValueFor<typename T::value_type>(row, column),
                ValueFor<typename T::value_type>(row, column + 1)};
    }
}
template <class T>
std::string CellFor(const T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (std::is_same_v<T, bool>) {
        return value ? "1" : "0";
    } else if constexpr (std::is_arithmetic_v<T>) {
        return Text("{0}", value);
    } else {
        typename T::value_type first = value[0], second = value[1];
        return CellFor(first) + ";" + CellFor(second);
    }
}

TEST(TableTest, EveryTableReadsFindsCopiesAndDigestsItsRows) {
    for (const TableClass& tableClass : ConfigMap::list()) {
        SCOPED_TRACE(tableClass.name);
        const auto& columns = tableClass.columns;
        std::vector<std::byte> unused(tableClass.rowSize);
        std::string text;
        for (int row = 0; row < 3; row++) {
            for (int i = 0; i < int(columns.size()); i++) {
                columns[i].Visit(unused.data(),
                                 [&]<class T>(T&) { text += CellFor(ValueFor<T>(row, i)) + "$"; });
            }
            text.back() = '\n';
        }

        auto table = IConfig::Read(tableClass, text);
        ASSERT_EQ(table->NumRows(), 3);
        for (int row = 0; row < 3; row++) {
            for (int i = 0; i < int(columns.size()); i++) {
                columns[i].Visit(table->RowAt(row), [&]<class T>(T& value) {
                    EXPECT_EQ(value, ValueFor<T>(row, i)) << columns[i].name;
                    if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, int>) {
                        ASSERT_EQ(i == 0 ? table->TryGetListIndex(value) : row, row);
                    }
                });
            }
        }

        table->Init();
        EXPECT_EQ(table->configName.size(), 40);
        EXPECT_TRUE(table->IsInit());
        table->CopyRow(0, 2);
        EXPECT_FALSE(table->IsInit());
        for (int i = 0; i < int(columns.size()); i++) {
            columns[i].Visit(table->RowAt(0), [&]<class T>(T& value) {
                EXPECT_EQ(value, ValueFor<T>(i == 0 ? 0 : 2, i)) << columns[i].name;
            });
        }
    }
}

TEST(TableTest, RowsAreReadThroughTheirOwnClass) {
    AchievementConfig::LoadInstance("3$10$20$icon$name$a/target$$Card$7$1$$$$$\n0$$$$$$$$$$$$$$");
    auto* table = AchievementConfig::Instance;
    const AchievementConfig::Row* row = table->Get(3);
    EXPECT_EQ(row->ProgramNum, 20);
    EXPECT_EQ(row->OpenTreasureId, 7);
    EXPECT_EQ(row->Introduce_TxLocalize, "");
    EXPECT_EQ(table->rowList()[1].ID, 0);
    EXPECT_EQ(table->GetAt(0), row);
    EXPECT_EQ(table->GetAt(2), nullptr);
    EXPECT_EQ(table->TryGet(7), nullptr);
    EXPECT_EQ(table->GetListIndex(0), 1);
    EXPECT_EQ(table->TryGetListIndex(7), -1);
    EXPECT_EQ(MessageOf([&] { table->Get(7); }), "AchievementConfig 7 找不到");
    EXPECT_EQ(MessageOf([&] { table->GetListIndex(7); }), "AchievementConfig 不包含7");

    CardConfig::LoadInstance("A$b;;c$1$$$$$$$$$$$$$1");
    EXPECT_THAT(CardConfig::Instance->Get("A")->BuffSkill, ElementsAre("b", "", "c"));
    EXPECT_TRUE(CardConfig::Instance->Get("A")->IsCollect);

    // Rows whose key is a list are found by their place.
    SeasonRankRewardConfig::LoadInstance("1;2$$$\n1;2$$$");
    EXPECT_EQ(SeasonRankRewardConfig::Instance->GetAt(1)->RankRange, (std::vector{1, 2}));
}

TEST(TableTest, TermsAreTranslatedOrShownThemselves) {
    TestFolder folder;
    folder.Write("texts/A.texts",
                 R"({"languages": ["Chinese"], "terms": {"Config/AchievementConfig/name": ["名字"]}})");
    AssetPackage::Default().AddFolder(folder.path);

    AchievementConfig::LoadInstance("1$$$$name$shared/target$$$$$$$$$");
    auto* row = AchievementConfig::Instance->Get(1);
    EXPECT_EQ(row->Translate(row->Name_TxLocalize), "名字");
    EXPECT_EQ(row->Translate(row->Target_TxLocalize), "Config/shared/target");
    EXPECT_EQ(row->Translate(row->Introduce_TxLocalize), "");

    AssetPackage::Default().Clear();
    KeptBase::End(Lifetime::Process);
}

TEST(TableTest, TheDigestIsTakenFromValuesNotTexts) {
    auto digest = [](std::string_view text) {
        SampleConfig::LoadInstance(text);
        SampleConfig::Instance->Init();
        return SampleConfig::Instance->configName;
    };
    EXPECT_EQ(digest(""), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
    EXPECT_EQ(digest("1$abc$2$0.5$3$4;5$1"), "4689d19a6f5de90f454408cc1d997999ddc710bf");
    EXPECT_EQ(digest("+01$\"abc\"$ 2$5e-1$3$04;5$255\r\n"), "4689d19a6f5de90f454408cc1d997999ddc710bf");
}

TEST(TableTest, ABadTextNamesItsPlaceAndLeavesTheTableInUse) {
    SampleConfig::LoadInstance("1$kept$$$$$");
    struct {
        std::string_view text, message;
    } cases[] = {
        {"1$a$2x$$$$", "SampleConfig.txt:1: IconID: 2xCan not Translate To int"},
        {"1$\"a\nb\"$$$$$\n2$$$$$4;;5$", "SampleConfig.txt:3: BuffId: Can not Translate To int"},
        {"1$$$$$$\n2$$$$$$2\n3$$$$$$256", "SampleConfig.txt:3: IsAI: 256Can not Translate To byte"},
        {"1$$$$$$\n2$$$", "SampleConfig.txt:2: ItemID: the row ends before this column"},
        {"1$$$$$$\n\n", "SampleConfig.txt:2: ID: the row ends before this column"},
        {"1$$$$$$\n1$$$$$$", "SampleConfig.txt:2: ID: the key 1 is there twice"},
        {"1$caf\xE9$$$$$", "SampleConfig.txt:1: Name: the text is not UTF-8"},
    };
    for (auto& [text, message] : cases) {
        EXPECT_EQ(MessageOf([&] { SampleConfig::LoadInstance(text); }), message);
        EXPECT_EQ(SampleConfig::Instance->Get(1)->Name, "kept");
    }
    EXPECT_EQ(MessageOf([&] { CardConfig::LoadInstance("$$$$$$$$$$$$$$$"); }),
              "CardConfig.txt:1: ID: the key is empty");
}

}  // namespace
