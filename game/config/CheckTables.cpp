#include "game/config/CheckTables.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <memory>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "engine/base/Text.h"
#include "game/config/ConfigHelper.h"
#include "game/config/ConfigMap.h"
#include "game/config/CsvParser.h"
#include "game/config/Fairness.h"
#include "game/config/Gaps.h"
#include "game/config/IConfig.h"
#include "game/config/ReadStringTool.h"

namespace vobrk {

namespace {

// Which table has the items of each type: in a run, and as rewards in the lobby. Every other type of reward
// is itself a row of MaterialConfig, such as 0 for diamonds.
const std::multimap<int, std::string_view> runItems = {
    {1, "WeaponConfig"}, {2, "GoldConfig"},         {3, "CardConfig"},           {4, "SkillHolderConfig"},
    {5, "BottleConfig"}, {6, "MaterialFallConfig"}, {7, "NewCardPackageConfig"},
};
const std::multimap<int, std::string_view> rewards = {
    {7, "CardConfig"},
    {7, "NewCardPackageConfig"},
    {8, "PropertyConfig"},
    {9, "SkinConfig"},
    {10, "RelicsConfig"},
    {21, "ShipBodyEffectConfig"},
    {22, "BirthAndEesurrectionEffectConfig"},
    {24, "PlayerHeadConfig"},
    {25, "PlayerHeadFrameConfig"},
    {28, "PetConfig"},
    {30, "NewTreasureConfig"},
    {33, "PlayerTrailEffectConfig"},
    {34, "PlayerEmojiConfig"},
    {41, "PlayerTitleConfig"},
};

// Columns that contain names of scenes.
constexpr std::pair<std::string_view, std::string_view> sceneColumns[] = {
    {"SceneConfig", "ID"}, {"MapRandomConfig", "NextSceneName"}, {"EchoDreamLevelConfig", "Scene"}};

struct Terms : IConfig {
    using IConfig::GetTxLocalizeTerm;
};

class Check {
public:
    Check(ILoadConfig& loader, const AssetPackage* content) : loader(loader), content(content) {}

    std::vector<std::string> Run() {
        for (const TableClass& tableClass : ConfigMap::list()) {
            Try([&] {
                texts[tableClass.name] = loader.LoadConfig(tableClass.name);
                tables[tableClass.name] = IConfig::Read(tableClass, texts[tableClass.name]);
            });
        }
        if (problems.empty()) {
            for (auto& [name, table] : tables) CheckKeys(*table);
        }
        if (problems.empty()) {
            Try([&] {
                ConfigManager::Init(loader, true);
                ConfigHelper::GetAllConfigName();
                problems = FindUnfairRows();
                for (std::string& gap : FindGaps()) problems.push_back(std::move(gap));
            });
        }
        return problems;
    }

private:
    template <class Work>
    void Try(Work work) {
        try {
            work();
        } catch (const std::exception& error) {
            problems.push_back(error.what());
        }
    }

    void CheckKeys(const IConfig& table) {
        CsvParser text(texts[table.Class().name]);
        const Column* chances = table.Class().FindColumn("Probability");
        for (int i = 0; text.NextRow(); i++) {
            if (text.Cells().size() > table.Class().columns.size())
                problems.push_back(
                    Text("{0}.txt:{1}: more cells than columns", table.Class().name, text.Line()));
            auto report = [&](const Column& column, const std::string& problem) {
                problems.push_back(
                    Text("{0}.txt:{1}: {2}: {3}", table.Class().name, text.Line(), column.name, problem));
            };
            for (const Column& column : table.Class().columns) {
                for (const std::string& problem : KeyProblems(table, column, table.RowAt(i)))
                    report(column, problem);
                for (const std::string& problem : AssetProblems(table, column, table.RowAt(i)))
                    report(column, problem);
            }
            if (chances && chances->type == Column::Type::Ints &&
                !AreChancesOfList(table, *chances, table.RowAt(i))) {
                report(*chances, "no list of the row is as long");
            }
        }
    }

    // Chances belong to a list of things with the same length.
    static bool AreChancesOfList(const IConfig& table, const Column& chances, void* row) {
        const size_t count = Values(chances, row).size();
        return count == 0 || std::ranges::any_of(table.Class().columns, [&](const Column& column) {
                   const bool isList =
                       column.type == Column::Type::Ints || column.type == Column::Type::Texts;
                   return isList && &column != &chances && Values(column, row).size() == count;
               });
    }

    std::vector<std::string> KeyProblems(const IConfig& table, const Column& column, void* row) {
        std::vector<std::string> found;
        auto expectRow = [&](std::string_view tableName, const std::string& key) {
            if (!HasRow(tableName, key)) found.push_back(Text("{0} has no row \"{1}\"", tableName, key));
        };
        if (column.keys == Column::Keys::None) return found;
        std::vector<std::string> keys = Values(column, row);
        if (column.keys == Column::Keys::OfTable) {
            for (const std::string& key : keys) {
                if (!StandsForNone(column.keysOf, key)) expectRow(column.keysOf, key);
            }
            return found;
        }

        std::vector<std::string> types = Values(*table.Class().FindColumn(column.keysOf), row);
        const auto& items = column.keys == Column::Keys::OfItem ? runItems : rewards;
        if (keys.size() > types.size() && !keys[types.size()].empty())
            found.push_back(Text("\"{0}\" has no type", keys[types.size()]));
        for (size_t i = 0; i < types.size(); i++) {
            const auto [first, last] = items.equal_range(BaseTypeTranslate::ToInt(types[i]));
            if (first != last && (i >= keys.size() || keys[i].empty())) {
                found.push_back(Text("an item of type {0} needs a key", types[i]));
            } else if (first != last) {
                for (auto item = first; item != last; item++) expectRow(item->second, keys[i]);
            } else if (column.keys == Column::Keys::OfReward) {
                expectRow("MaterialConfig", types[i]);
            } else {
                found.push_back(Text("no item has the type {0}", types[i]));
            }
        }
        return found;
    }

    std::vector<std::string> AssetProblems(const IConfig& table, const Column& column, void* row) const {
        std::vector<std::string> found;
        const std::pair<std::string_view, std::string_view> place{table.Class().name, column.name};
        const bool isScene = std::ranges::count(sceneColumns, place);
        for (const std::string& value : Values(column, row)) {
            const bool isAsset = value.starts_with("^^") || (isScene && !value.empty());
            if (content && isAsset && !content->ContainsLocation(value))
                found.push_back("the content has no " + value);
            if (content && column.name.ends_with("_TxLocalize") && !HasText(place.first, value))
                found.push_back(
                    Text("content/texts has no \"{0}\"", Terms::GetTxLocalizeTerm(place.first, value)));
            if (column.keysOf == "GoldConfig" && place.first == "GoldFallConfig" && !CanFall(value))
                found.push_back(Text("\"{0}\" has no template that could fall", value));
        }
        return found;
    }

    // Some values are whole terms, which several tables share. A number needs no text.
    static bool HasText(std::string_view tableName, const std::string& value) {
        return std::ranges::all_of(value, [](unsigned char c) { return std::isdigit(c); }) ||
               Localisation::Translate(Terms::GetTxLocalizeTerm(tableName, value)) ||
               Localisation::Translate(value);
    }

    // Goods without a template can be given but not dropped.
    bool CanFall(const std::string& gold) const {
        const IConfig& table = *tables.at("GoldConfig");
        const int row = table.TryGetListIndex(gold);
        return row < 0 || !Values(*table.Class().FindColumn("PrefabName"), table.RowAt(row))[0].empty();
    }

    // The column's values in this row, written as in a table's text.
    static std::vector<std::string> Values(const Column& column, void* row) {
        std::vector<std::string> values;
        column.Visit(row, [&]<class T>(const T& value) {
            if constexpr (std::is_same_v<T, std::string>) {
                values.push_back(value);
            } else if constexpr (std::is_same_v<T, int>) {
                values.push_back(std::to_string(value));
            } else if constexpr (std::is_same_v<T, std::vector<std::string>>) {
                values = value;
            } else if constexpr (std::is_same_v<T, std::vector<int>>) {
                for (int element : value) values.push_back(std::to_string(element));
            }
        });
        return values;
    }

    bool HasNumbers(std::string_view tableName) const {
        return tables.at(tableName)->Class().columns[0].type != Column::Type::Text;
    }

    // An empty key, a number up to 0 and the address of a template need no row.
    bool StandsForNone(std::string_view tableName, const std::string& key) const {
        return key.empty() || key.starts_with("^^") ||
               (HasNumbers(tableName) && (key[0] == '-' || key == "0"));
    }

    bool HasRow(std::string_view tableName, const std::string& key) const {
        const IConfig& table = *tables.at(tableName);
        if (!HasNumbers(tableName)) return table.TryGetListIndex(key) >= 0;
        int number = 0;
        const char* end = key.data() + key.size();
        const auto read = std::from_chars(key.data(), end, number);
        return read.ec == std::errc() && read.ptr == end && table.TryGetListIndex(number) >= 0;
    }

    ILoadConfig& loader;
    const AssetPackage* content;
    std::map<std::string_view, std::string> texts;
    std::map<std::string_view, std::unique_ptr<IConfig>> tables;
    std::vector<std::string> problems;
};

}  // namespace

std::vector<std::string> CheckTables(ILoadConfig& texts, const AssetPackage* content) {
    return Check(texts, content).Run();
}

}  // namespace vobrk
