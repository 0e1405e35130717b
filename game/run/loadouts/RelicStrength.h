#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/config/tables/Relics.h"
#include "game/protocol/messages/RelicMessages.h"

// What a run reads of an account's relics, and what others see of them.
namespace vobrk::RelicStrength {

// "Id|strength in thousandths". Some grow with a condition, and this is how far it is met.
std::string Of(const S2C_RelicsData& relic, int conditionNum);

// Those of all relics, in the order of their table, and "Buff|Id" of each complete set. `conditions`: by id,
// how far each is met.
std::vector<std::string> OfAll(const std::vector<S2C_RelicsData>& owned,
                               const std::map<int, int>& conditions);

int StarOf(const RelicsSetConfigRow& set, const std::vector<S2C_RelicsData>& owned);  // -1: one is missing

// What all of them are worth in one number, to two decimals.
float ScoreOf(const std::vector<S2C_RelicsData>& owned,  // allowed: shown only
              const std::map<int, int>& conditions);

}  // namespace vobrk::RelicStrength
