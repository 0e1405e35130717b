#pragma once
#include <string>

namespace vobrk {

struct AIBornConfigRow;
struct BigAIBornConfigRow;
struct BigAIBornItemConfigRow;

// Rows of spawners. One that could not be played to its end is an error here that names it.
namespace SpawnRows {

const AIBornConfigRow& Spawner(const std::string& id);
const BigAIBornConfigRow& Waves(const std::string& id);
const BigAIBornItemConfigRow& Wave(const std::string& id);

}  // namespace SpawnRows

}  // namespace vobrk
