#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "engine/assets/AssetPackage.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/CsvParser.h"
#include "game/config/TableClass.h"
#include "game/config/tables/Skills.h"

using namespace vobrk;

namespace {

// Skills of finer weapons have rows of their own, since panels read a weapon's damage there. In everything
// else they must equal the plain weapon. So this finds rows that were forgotten in a change.
TEST(FinerWeaponsTest, DifferFromThePlainOnesOnlyInTheirDamage) {
    AssetPackage::Default().AddFolder("content/tables");
    const std::string text = AssetLoadConfig(UnloadChoice::UnloadImmediately).LoadConfig(SkillConfig::Name);
    AssetPackage::Default().Clear();

    const std::vector<Column> columns = TableClass::Of<SkillConfig>().columns;
    const size_t damage = std::ranges::find(columns, "Damage", &Column::name) - columns.begin();
    std::map<std::string, std::vector<std::string>> rows;
    std::map<std::string, std::string> damages;
    for (CsvParser parser(text); parser.NextRow();) {
        std::vector<std::string> cells(parser.Cells().begin(), parser.Cells().end());
        const std::string key = cells.front();
        cells.front().clear();
        damages[key] = std::exchange(cells.at(damage), "");
        rows[key] = cells;
    }

    int finer = 0;
    for (const auto& [key, cells] : rows) {
        if (!key.ends_with("_002")) continue;
        const std::string plain = key.substr(0, key.size() - 4);
        EXPECT_EQ(cells, rows[plain]) << key;
        EXPECT_NE(damages[key], damages[plain]) << key;
        finer++;
    }
    EXPECT_GT(finer, 0);
}

}  // namespace
