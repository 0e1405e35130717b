#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/config/tables/Relics.h"
#include "game/protocol/messages/RelicMessages.h"

// What a run needs to know about an account's relics, and what other players see of them.
namespace vobrk::RelicStrength {

// "Id|strength in thousandths". Some relics get stronger with a condition; `conditionNum` is how far it is
// met.
std::string Of(const S2C_RelicsData& relic, int conditionNum);

// The same for all relics, in the order of their table. After them comes "Buff|Id" for each complete set.
// `conditions` says how far each one is met, by id.
std::vector<std::string> OfAll(const std::vector<S2C_RelicsData>& owned,
                               const std::map<int, int>& conditions);

int StarOf(const RelicsSetConfigRow& set, const std::vector<S2C_RelicsData>& owned);  // -1: one is missing

// The value of all relics in one number, with two decimals.
float ScoreOf(const std::vector<S2C_RelicsData>& owned,  // allowed: shown only
              const std::map<int, int>& conditions);

}  // namespace vobrk::RelicStrength
