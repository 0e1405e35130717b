#pragma once
#include <string>

namespace vobrk {

struct AIBornConfigRow;
struct BigAIBornConfigRow;
struct BigAIBornItemConfigRow;

// Returns rows of spawners. Throws an error that names the row if its waves could not be played to the end.
namespace SpawnRows {

const AIBornConfigRow& Spawner(const std::string& id);
const BigAIBornConfigRow& Waves(const std::string& id);
const BigAIBornItemConfigRow& Wave(const std::string& id);

}  // namespace SpawnRows

}  // namespace vobrk
