#include "game/run/loadouts/RelicStrength.h"

#include <algorithm>
#include <cmath>  // allowed: for ScoreOf
#include <set>

#include "game/config/RelicPrices.h"
#include "game/config/tables/Relics.h"
#include "game/core/TextUtils.h"

namespace vobrk::RelicStrength {

namespace {

using Owned = std::vector<S2C_RelicsData>;

// Returns the last entry for all higher levels, which add nothing more.
template <class T>
T AtOrLast(const std::vector<T>& list, int index) {
    if (list.empty()) return {};
    return list[std::clamp<size_t>(std::max(index, 0), 0, list.size() - 1)];
}

int MetBy(const RelicsConfigRow& row, const std::map<int, int>& conditions) {
    auto met =
        row.EffectLevelCondition.empty() ? conditions.end() : conditions.find(row.EffectLevelCondition[0]);
    return met == conditions.end() ? 0 : met->second;
}

// Null if the player lacks a relic of the set.
const std::string* BuffOf(const RelicsSetConfigRow& set, const Owned& owned) {
    const int lowest = StarOf(set, owned);
    if (lowest < 0) return nullptr;
    return lowest >= RelicPrices::mostStars ? &set.BuffSkill3
           : lowest >= 3                    ? &set.BuffSkill2
                                            : &set.BuffSkill1;
}

}  // namespace

std::string Of(const S2C_RelicsData& relic, int conditionNum) {
    const RelicsConfigRow& row = *RelicsConfig::Instance->Get(relic.relicsID);
    const int value = static_cast<int>(AtOrLast(row.GradeMultiplier, relic.star) * 1000 + 0.5f);
    const int limit = AtOrLast(row.EffectLevelLimit, relic.level);
    const bool hasCondition = !row.EffectLevelCondition.empty();
    return Text("{0}|{1}", relic.relicsID,
                hasCondition ? value * std::min(limit, conditionNum) : value + limit * 1000);
}

std::vector<std::string> OfAll(const Owned& owned, const std::map<int, int>& conditions) {
    std::vector<std::string> texts, buffs;
    std::set<std::string> seen;
    for (const RelicsConfigRow& row : RelicsConfig::Instance->rowList()) {
        auto relic = std::ranges::find(owned, row.RelicsID, &S2C_RelicsData::relicsID);
        if (relic == owned.end()) continue;
        texts.push_back(Of(*relic, MetBy(row, conditions)));
        if (row.RelicsSetID.empty() || !seen.insert(row.RelicsSetID).second) continue;
        const std::string* buff = BuffOf(*RelicsSetConfig::Instance->Get(row.RelicsSetID), owned);
        if (buff) buffs.push_back("Buff|" + *buff);
    }
    std::ranges::move(buffs, std::back_inserter(texts));
    return texts;
}

int StarOf(const RelicsSetConfigRow& set, const Owned& owned) {
    int lowest = RelicPrices::mostStars;
    for (const std::string& id : set.RelicsID) {
        auto relic = std::ranges::find(owned, id, &S2C_RelicsData::relicsID);
        if (relic == owned.end()) return -1;
        lowest = std::min(lowest, relic->star);
    }
    return lowest;
}

float ScoreOf(const Owned& owned, const std::map<int, int>& conditions) {  // allowed: shown only
    float score = 0;                                                       // allowed: shown only
    for (const RelicsConfigRow& row : RelicsConfig::Instance->rowList()) {
        auto relic = std::ranges::find(owned, row.RelicsID, &S2C_RelicsData::relicsID);
        int steps = relic == owned.end() ? 0 : relic->star;
        if (!row.EffectLevelCondition.empty()) {
            steps += MetBy(row, conditions);
        } else if (!row.EffectLevelLimit.empty() && relic != owned.end()) {
            steps += relic->level;
        }
        score += row.BaseBuffValue * row.Score * static_cast<float>(steps);  // allowed: shown only
    }
    return std::nearbyint(score * 100) / 100;
}

}  // namespace vobrk::RelicStrength
