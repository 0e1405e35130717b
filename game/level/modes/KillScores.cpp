#include "game/level/modes/KillScores.h"

#include <algorithm>
#include <numeric>
#include <optional>

#include "engine/base/Protocol16.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Properties.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/level/flow/ProcessManager.h"
#include "game/level/shops/LootStorage.h"

namespace vobrk {

namespace {

template <size_t Size>
std::vector<uint8_t> Written(const std::array<int, Size>& scores) {
    StreamBuffer bytes;
    Protocol16::SerializeIntArrayOptimized(bytes, std::vector<int>(scores.begin(), scores.end()));
    return bytes.ToArray();
}

template <size_t Size>
void Read(StreamBuffer& saved, std::array<int, Size>& scores) {
    std::vector<int> values = Protocol16::DeserializeIntArray(saved);
    values.resize(Size);
    std::ranges::copy(values, scores.begin());
}

// The place of a monster among the scores. In harder difficulties the row's id ends in a number instead,
// which counts from the other end.
std::optional<size_t> PlaceOf(const PropertyConfigRow& row) {
    static constexpr std::string_view names[] = {
        "ImmortalStoreSp", "ImmortalBattle4", "ImmortalBattle3", "ImmortalBattle2", "ImmortalBattle1",
        "DemonStoreSp",    "DemonBattle4",    "DemonBattle3",    "DemonBattle2",    "DemonBattle1"};
    const auto name = std::ranges::find(names, row.ID);
    if (name != std::end(names)) return name - names + 1;
    const bool isImmortal = row.ID.find("DifficultIM_") != std::string::npos;
    const bool isDemon = row.ID.find("DifficultID_") != std::string::npos;
    const int number = row.ID.empty() ? 0 : row.ID.back() - '0';
    if (row.KillCharacterscore == 0 || !(isImmortal || isDemon) || number < 1 || number > 5) return {};
    return (isImmortal ? 6 : 11) - number;
}

}  // namespace

IDBScore::Scores IDBScore::GetIDBScore() { return Of<IDBScore>() ? Of<IDBScore>()->scoreArray : Scores(); }
std::vector<uint8_t> IDBScore::Serialize() { return Written(scoreArray); }
void IDBScore::DeSerialize(StreamBuffer& saved) { Read(saved, scoreArray); }

void IDBScore::Killed(PropertyHolder& monster) {
    const std::optional<size_t> place = PlaceOf(*monster.propertyConfigRow);
    if (!place) return;
    scoreArray[*place]++;
    scoreArray[0] += monster.propertyConfigRow->KillCharacterscore;
}

std::vector<uint8_t> SZScore::Serialize() {
    StreamBuffer bytes;
    Protocol16::SerializeInteger(bytes, totalScore);
    return bytes.ToArray();
}
void SZScore::DeSerialize(StreamBuffer& saved) { totalScore = Protocol16::DeserializeInteger(saved); }
void SZScore::Killed(PropertyHolder& monster) { totalScore += monster.propertyConfigRow->KillCharacterscore; }

SeasonScore::Scores SeasonScore::GetSeasonScore() {
    return Of<SeasonScore>() ? Of<SeasonScore>()->scoreArray : Scores();
}
std::vector<uint8_t> SeasonScore::Serialize() { return Written(scoreArray); }
void SeasonScore::DeSerialize(StreamBuffer& saved) { Read(saved, scoreArray); }

void SeasonScore::Awake() {
    ModeScore::Awake();
    EventDispatcher::Instance().AddListener(EventName::GameEvent::OnPlayerCharacterDead,
                                            On(this, &SeasonScore::OnPlayerCharacterDead));
}

bool SeasonScore::IsCounting() const {
    return ModeScore::IsCounting() && !ProcessManager::Instance()->isEvacuateSuccess;
}

void SeasonScore::Killed(PropertyHolder& monster) {
    const PropertyConfigRow& row = *monster.propertyConfigRow;
    if (row.KillCharacterscore < 1) return;
    if (row.CharacterType == 0) scoreArray[Monsters]++;
    if (row.CharacterType == ProcessManager::Elite)
        scoreArray[row.KillCharacterscore < monster3MinScore ? SmallElites : BigElites]++;
    scoreArray[Score] += row.KillCharacterscore;
}

void SeasonScore::OnPlayerCharacterDead(PropertyHolder* holder) {
    LootStorage::Places all(holder->lootList.size());
    std::iota(all.rbegin(), all.rend(), 0);  // from the last on, so that no place changes before its turn
    lootStorage->LootThrow(*holder, LootStorage::LootPack, all);
}

}  // namespace vobrk
