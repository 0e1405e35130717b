#include "game/level/spawn/SpawnRows.h"

#include <gmock/gmock.h>

#include "game/config/tables/Spawns.h"
#include "tests/game/config/TableRows.h"

using namespace vobrk;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

// Expects an error that names the row and the column when one cell of a good row is bad.
template <class Table, class Find>
void ExpectNamed(Find find, const Cells& good, const std::vector<std::pair<std::string, std::string>>& bad) {
    LoadRows<Table>({good});
    EXPECT_NO_THROW(find("Bad"));
    EXPECT_THAT([&] { find("Missing"); }, ThrowsMessage<std::exception>(HasSubstr("Missing")));
    for (auto& [column, value] : bad) {
        Cells cells = good;
        cells[column] = value;
        LoadRows<Table>({cells});
        EXPECT_THAT([&] { find("Bad"); },
                    ThrowsMessage<std::exception>(testing::AllOf(HasSubstr("Bad"), HasSubstr(column))))
            << column << " " << value;
    }
}

TEST(SpawnRowsTest, SaysWhichRowCannotBePlayed) {
    ExpectNamed<AIBornConfig>(SpawnRows::Spawner,
                              {{"ID", "Bad"}, {"AIPrefabName", "^^Slime.prefab"}, {"Probability", "100"}},
                              {{"AIPrefabName", ""},
                               {"Probability", ""},
                               {"Probability", "-1"},
                               {"Probability", "50;50"},
                               {"Interval", "-1"}});
    ExpectNamed<BigAIBornConfig>(SpawnRows::Waves,
                                 {{"ID", "Bad"},
                                  {"LifeType", "2"},
                                  {"BigRound", "2"},
                                  {"BigAIBornItemConfig", "A;B;C"},
                                  {"Probability", "500;500;500"}},
                                 {{"BigRound", "3"},  // the third can never be drawn
                                  {"Probability", "500;-1;500"},
                                  {"BigAIBornItemConfig", ""},
                                  {"BornTime", "-1"},
                                  {"RandomType", "3"}});
    ExpectNamed<BigAIBornItemConfig>(
        SpawnRows::Wave, {{"ID", "Bad"}, {"Type", "1;2"}, {"PrefabName", "A;B"}, {"Num", "1;1"}},
        {{"Type", ""}, {"PrefabName", "A"}, {"Num", "1;-1"}, {"Camp", "2"}, {"PlayerNumAddNumArray", "1;1"}});
}

}  // namespace
