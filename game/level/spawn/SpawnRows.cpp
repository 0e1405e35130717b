#include "game/level/spawn/SpawnRows.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"
#include "game/config/tables/Spawns.h"

namespace vobrk::SpawnRows {

namespace {

// Says which column of the row is wrong.
struct Columns {
    const char* table;
    const std::string& id;
    void Must(bool isRight, const char* column) const {
        if (!isRight) throw std::runtime_error(Text("{0} {1}: {2}", table, id, column));
    }
};

bool AreWeights(const std::vector<int>& weights, size_t entries) {
    return !weights.empty() && weights.size() <= entries &&
           std::ranges::all_of(weights, [](int weight) { return weight >= 0; });
}

// How many entries can be drawn, if the weights are out of 1000.
int Drawable(const std::vector<int>& weights) {
    int count = 0, sum = 0;
    for (int weight : weights) {
        if (weight > 0 && sum < 1000) count++;
        sum += weight;
    }
    return count;
}

template <class List>
bool Fits(const List& list, size_t entries) {  // or it is left out
    return list.empty() || list.size() >= entries;
}

bool IsRange(bool isUsed, const std::vector<int>& range) {
    return !isUsed || (range.size() == 2 && range[0] < range[1]);
}

}  // namespace

const AIBornConfigRow& Spawner(const std::string& id) {
    const AIBornConfigRow& row = *AIBornConfig::Instance->Get(id);
    const Columns columns{"AIBornConfig", id};
    columns.Must(!row.AIPrefabName.empty(), "AIPrefabName");
    columns.Must(AreWeights(row.Probability, row.AIPrefabName.size()), "Probability");
    columns.Must(row.Interval >= 0, "Interval");
    columns.Must(row.NumLimit >= 0, "NumLimit");
    return row;
}

const BigAIBornConfigRow& Waves(const std::string& id) {
    const BigAIBornConfigRow& row = *BigAIBornConfig::Instance->Get(id);
    const Columns columns{"BigAIBornConfig", id};
    const bool isDream = row.LifeType == 3, hasRounds = row.LifeType == 2 || isDream;
    columns.Must(!row.BigAIBornItemConfig.empty(), "BigAIBornItemConfig");
    columns.Must(AreWeights(row.Probability, row.BigAIBornItemConfig.size()), "Probability");
    columns.Must(row.Interval >= 0, "Interval");
    columns.Must(row.BornTime >= 0, "BornTime");
    columns.Must(row.BigBornLoopNum >= 0, "BigBornLoopNum");
    columns.Must(row.IntervalRound >= 0, "IntervalRound");
    columns.Must(row.RandomType >= 0 && row.RandomType <= 2, "RandomType");
    columns.Must(!hasRounds || (row.BigRound >= 0 && row.BigRound <= Drawable(row.Probability)), "BigRound");
    const int totals = static_cast<int>(row.TotalBornNum.size());
    columns.Must(!isDream || (totals > 0 && totals >= row.BigRound), "TotalBornNum");
    return row;
}

const BigAIBornItemConfigRow& Wave(const std::string& id) {
    const BigAIBornItemConfigRow& row = *BigAIBornItemConfig::Instance->Get(id);
    const Columns columns{"BigAIBornItemConfig", id};
    const size_t entries = row.Type.size();
    columns.Must(entries > 0, "Type");
    columns.Must(row.PrefabName.size() >= entries, "PrefabName");
    columns.Must(row.Num.size() >= entries && std::ranges::all_of(row.Num, [](int n) { return n >= 0; }),
                 "Num");
    columns.Must(Fits(row.Camp, entries), "Camp");
    columns.Must(Fits(row.SpecialBehaviourTree, entries), "SpecialBehaviourTree");
    columns.Must(Fits(row.IsUseLevelManagerAIBornItemAddNum, entries), "IsUseLevelManagerAIBornItemAddNum");
    columns.Must(Fits(row.IsUseLevelManagerAIBornItemBornMore, entries),
                 "IsUseLevelManagerAIBornItemBornMore");
    columns.Must(Fits(row.PlayerNumAddNumArray, 4 * entries), "PlayerNumAddNumArray");
    columns.Must(Fits(row.NumLimit, entries), "NumLimit");
    columns.Must(IsRange(row.IsRandomPosX, row.RandomPosRangeX), "RandomPosRangeX");
    columns.Must(IsRange(row.IsRandomPosY, row.RandomPosRangeY), "RandomPosRangeY");
    return row;
}

}  // namespace vobrk::SpawnRows
