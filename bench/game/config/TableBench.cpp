#include <benchmark/benchmark.h>
#include <malloc.h>

#include <map>
#include <random>
#include <unordered_map>

#include "engine/base/Jobs.h"
#include "game/config/ConfigHelper.h"
#include "game/config/ConfigMap.h"
#include "game/config/tables/Weapons.h"

using namespace vobrk;

namespace {

// 20 MB of text in all, with as many rows in each table. As in design data, half of the cells are empty.
class ManyRows : public ILoadConfig {
public:
    ManyRows() {
        for (const TableClass& tableClass : ConfigMap::list()) {
            std::string& text = texts[tableClass.name];
            for (int row = 0; row < rows; row++) {
                for (const Column& column : tableClass.columns)
                    AddCell(text, column, &column == &tableClass.columns[0], row);
                text.back() = '\n';
            }
            size += text.size();
        }
    }

    std::string LoadConfig(std::string_view configName) override { return texts.at(configName); }

    static constexpr int rows = 1210;
    std::map<std::string_view, std::string> texts;
    size_t size = 0;

private:
    void AddCell(std::string& text, const Column& column, bool isKey, int row) {
        bool isText = column.type == Column::Type::Text || column.type == Column::Type::Texts;
        bool isList = column.type >= Column::Type::Ints;
        bool isSmall = column.type == Column::Type::Bool || column.type == Column::Type::Bools ||
                       column.type == Column::Type::Byte;
        if (isKey) {
            text += (isText ? "Some_Key_" : "") + std::to_string(row);
        } else if (random() % 2) {
            for (int i = isList ? random() % 4 : 0; i >= 0; i--) {
                if (isText)
                    text.append(random() % 20 + 4, 'a' + random() % 26);
                else
                    text += std::to_string(isSmall ? random() % 2 : random() % 10000);
                if (i > 0) text += ';';
            }
        }
        text += '$';
    }

    std::mt19937 random{1};
};
ManyRows& Texts() {
    static ManyRows texts;
    return texts;
}

std::vector<std::unique_ptr<IConfig>> ReadAll() {
    const auto& classes = ConfigMap::list();
    std::vector<std::unique_ptr<IConfig>> tables(classes.size());
    Jobs::ForEachOrThrow(int(classes.size()), [&](int i) {
        tables[i] = IConfig::Read(classes[i], Texts().texts.at(classes[i].name));
    });
    return tables;
}

void BM_ReadAllTables(benchmark::State& state) {
    Texts();
    Jobs::SetWorkers(int(state.range(0)) - 1);
    for (auto _ : state) {
        auto tables = ReadAll();
        state.PauseTiming();
        tables.clear();
        state.ResumeTiming();
    }
    state.SetBytesProcessed(int64_t(state.iterations() * Texts().size));

    Jobs::SetWorkers(0);
    size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
    auto tables = ReadAll();
    size_t memory = mallinfo2().uordblks + mallinfo2().hblkhd - before;
    state.counters["memory/text"] = double(memory) / double(Texts().size);
}
BENCHMARK(BM_ReadAllTables)->ArgName("cores")->Arg(1)->Arg(8)->Unit(benchmark::kMillisecond)->UseRealTime();

// For comparison: only where the cells are.
void BM_SplitTheSameText(benchmark::State& state) {
    for (auto _ : state) {
        std::vector<std::string_view> cells;
        for (auto& [name, text] : Texts().texts) {
            cells.clear();
            size_t start = 0;
            for (size_t i = 0; i < text.size(); i++) {
                if (text[i] != '$' && text[i] != '\n') continue;
                cells.emplace_back(&text[start], i - start);
                start = i + 1;
            }
            benchmark::DoNotOptimize(cells.data());
        }
    }
    state.SetBytesProcessed(int64_t(state.iterations() * Texts().size));
}
BENCHMARK(BM_SplitTheSameText)->Unit(benchmark::kMillisecond);

std::vector<std::string> Keys() {
    std::vector<std::string> keys;
    for (const auto& row : WeaponConfig::Instance->rowList()) keys.push_back(row.WeaponName);
    std::shuffle(keys.begin(), keys.end(), std::mt19937(1));
    return keys;
}

void BM_LookUpInTable(benchmark::State& state) {
    WeaponConfig::LoadInstance(Texts().texts.at("WeaponConfig"));
    auto keys = Keys();
    for (auto _ : state) {
        for (const std::string& key : keys)
            benchmark::DoNotOptimize(WeaponConfig::Instance->TryGet(key)->Rarity);
    }
    state.SetItemsProcessed(int64_t(state.iterations() * keys.size()));
}
BENCHMARK(BM_LookUpInTable);

void BM_LookUpInHashMap(benchmark::State& state) {
    WeaponConfig::LoadInstance(Texts().texts.at("WeaponConfig"));
    auto keys = Keys();
    std::unordered_map<std::string, const WeaponConfig::Row*> map;
    for (const auto& row : WeaponConfig::Instance->rowList()) map[row.WeaponName] = &row;
    for (auto _ : state) {
        for (const std::string& key : keys) benchmark::DoNotOptimize(map.find(key)->second->Rarity);
    }
    state.SetItemsProcessed(int64_t(state.iterations() * keys.size()));
}
BENCHMARK(BM_LookUpInHashMap);

}  // namespace
