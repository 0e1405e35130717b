#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "game/config/GameType.h"
#include "game/config/tables/BigMaps.h"
#include "game/config/tables/CardRewards.h"
#include "game/core/SceneName.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/run/OneClientsDraw.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomFields.h"

// Long runs have several stages. Each stage has a big map, and fixed scenes may follow it.
namespace vobrk {

namespace {

constexpr int Total = 1000;  // the sum of all weights in a draw

int At(const std::vector<int>& list, int index) {
    return index < 0 ? 0 : list.at(static_cast<size_t>(index));
}

// The scenes to which a node may lead. If their weights add up to less than 1000, the rest belongs to the
// first one.
struct Scenes {
    explicit Scenes(const BigMapConfig::Row& row) : names(row.SceneName), probabilities(row.Probability) {
        probabilities.resize(names.size());
    }
    // Removes the first one with this in its name. False if there is none.
    bool Drop(std::string_view part) {
        auto scene = std::ranges::find_if(names, [&](auto& name) { return name.find(part) != name.npos; });
        return scene != names.end() && DropAt(scene - names.begin());
    }
    void DropPlayed(const std::string& played) {
        auto scene = std::ranges::find(names, played);
        if (scene != names.end()) DropAt(scene - names.begin());
    }

    RoomState::Strings names;
    std::vector<int> probabilities;
    int total = Total;

private:
    bool DropAt(ptrdiff_t index) {
        total -= probabilities[static_cast<size_t>(index)];
        probabilities.erase(probabilities.begin() + index);
        names.erase(names.begin() + index);
        return true;
    }
};

// Draws a scene that this run hasn't had yet. If none is left, only the last one is excluded, if possible. A
// single player gets no scene that needs several.
std::string DrawScene(const BigMapConfig::Row& row, const RoomState::Strings& played,
                      const Utils::RangeFunction& range) {
    Scenes scenes(row);
    for (const std::string& one : played) scenes.DropPlayed(one);
    if (LockvaneManager::Players().size() == 1) {
        while (scenes.Drop("PKMode")) {
        }
        scenes.Drop("DragonBoat");
    }
    if (!scenes.names.empty())
        return scenes.names[Utils::CalculateProbability(scenes.probabilities, scenes.total, range)];
    if (played.size() > 1) return DrawScene(row, {played.back()}, range);
    return played.empty() ? row.SceneName.at(0) : DrawScene(row, {}, range);
}

// A key of CardRewardRandomConfig, or nothing.
std::string DrawCardReward(int id) {
    auto* row = BigMapTypeCardRandomConfig::Instance->TryGet(id);
    if (!row) return {};
    const int index =
        row->Probability.empty() ? 0 : Utils::CalculateProbability(row->Probability, Total, OneClientsDraw);
    return Utils::TryGetValue(row->CardRewardRandomConfig, index);
}

}  // namespace

bool RoomCustomDataManager::HasFixedScenesLeft(const LongBigMapConfigRow& row) const {
    const int stage = static_cast<int>(specialMapIntArray.size()) - 1;
    if (stage < 0 || stage >= static_cast<int>(row.AfterBigMapSceneNum.size())) return false;
    return specialMapInt < At(row.AfterBigMapSceneNum, stage) - At(row.AfterBigMapSceneNum, stage - 1);
}

bool RoomCustomDataManager::IsLongBigMapEnd() const {
    auto* row = LongBigMapConfig::Instance->Get(specialMapRow);
    const int stages = static_cast<int>(specialMapIntArray.size());
    const bool isMapEnd = bigMapPathIndex == -1;
    return stages > 0 && stages == row->Num && isMapEnd && !HasFixedScenesLeft(*row);
}

bool RoomCustomDataManager::SelectNextLongMap(RoomProperties& properties) const {
    auto* row = LongBigMapConfig::Instance->Get(specialMapRow);
    const int stages = static_cast<int>(specialMapIntArray.size());
    if (HasFixedScenesLeft(*row)) {
        const int scene = At(row->AfterBigMapSceneNum, stages - 2) + specialMapInt;
        properties.Set(&RoomState::curScene, row->SceneName.at(static_cast<size_t>(scene)));
        properties.Set(&RoomState::specialMapInt, specialMapInt + 1);
        return true;
    }
    if (stages == row->Num) return false;
    SelectBigMap(*row, properties);
    return true;
}

void RoomCustomDataManager::SelectBigMap(const LongBigMapConfigRow& row, RoomProperties& properties) const {
    const int stages = static_cast<int>(specialMapIntArray.size()) + 1;
    const int first = At(row.LengthNum, stages - 2), end = At(row.LengthNum, stages - 1);
    Ints probabilities;
    int total = Total;
    for (int map = first; map < end; map++) {
        int probability = At(row.Probability, map);
        if (Utils::ArrayContain(specialMapIntArray, map)) {
            total -= probability;
            probability = Utils::ExcludedProbability;
        }
        probabilities.push_back(probability);
    }
    const int map = first + Utils::CalculateProbability(probabilities, total, OneClientsDraw);
    const std::string& name = row.BigMap.at(static_cast<size_t>(map));
    Ints chosen = specialMapIntArray;
    chosen.push_back(map);
    properties.Set(&RoomState::specialMapIntArray, chosen);
    properties.Set(&RoomState::specialMapInt, 0);
    properties.Set(&RoomState::bigMapName, name);

    const NewBigMapConfig::Row& layout = DrawLayout(stages);
    const Strings nodes = GetSceneConfig(layout, stages);
    properties.Set(&RoomState::allLevelConfig, nodes);
    SetBigMapConfig(properties, Split(nodes.at(0), '|').at(2), "00");
    properties.Set(&RoomState::randomsceneconfig, Strings());
    auto* firstNode = BigMapConfig::Instance->Get(name + std::to_string(layout.Level1.at(0)));
    properties.Set(&RoomState::curScene, DrawScene(*firstNode, enterSceneName, OneClientsDraw));
    properties.Set(&RoomState::curPath, layout.ID);
    // The number of layers between the first and the last.
    const int lastLayer = BaseTypeTranslate::ToInt(Split(nodes.back(), '|').at(0));
    properties.Set(&RoomState::bigMapPathIndex, lastLayer - 1);
    SetSelectRandomCardPackage(properties);
}

const NewBigMapConfigRow& RoomCustomDataManager::DrawLayout(int stages) const {
    constexpr size_t ForFirstRun = 3;  // these are the first rows of the table
    const bool isFirstRun = specialMapRow == "LongMapFirst";
    std::vector<const NewBigMapConfig::Row*> layouts;
    auto rows = NewBigMapConfig::Instance->rowList();
    for (size_t i = 0; i < rows.size(); i++) {
        const bool fits = gameType == GameType::LongMap && Utils::ArrayContain(rows[i].PathMapping, stages) &&
                          rows[i].UseType == (difficulty > 0);
        if (isFirstRun ? i < ForFirstRun : i >= ForFirstRun && fits) layouts.push_back(&rows[i]);
    }
    if (layouts.empty())
        throw std::runtime_error(Text("no big map for stage {0} of {1}", stages, specialMapRow));
    return *layouts[static_cast<size_t>(OneClientsDraw(0, static_cast<int>(layouts.size())))];
}

RoomState::Strings RoomCustomDataManager::GetSceneConfig(const NewBigMapConfigRow& layout, int stages) const {
    std::vector<const Ints*> layers = {&layout.Level1, &layout.Level2, &layout.Level3, &layout.Level4,
                                       &layout.Level5};
    if (difficulty > 0) layers.push_back(&layout.Level6);
    Strings nodes;
    for (size_t layer = 0; layer < layers.size(); layer++) {
        for (size_t i = 0; i < layers[layer]->size(); i++) {
            nodes.push_back(Text("{0}|{1}|{2}", layer, i, GetConfing((*layers[layer])[i], stages)));
        }
    }
    return nodes;
}

int RoomCustomDataManager::FactorTier(const Ints& factors) const {
    if (difficulty == 3 && chapterDifficulty >= 1 && chapterDifficulty <= 3) return chapterDifficulty - 1;
    return factors.size() < 3 ? 0 : factors.size() < 5 ? 1 : 2;
}

std::string RoomCustomDataManager::GetConfing(int level, int stages) const {
    int id = level + gameType * 1000 + difficulty * 100;
    if (gameType == GameType::LongMap) {
        // The leader of the run draws the first map. At that time the room doesn't have the leader's factors
        // yet.
        const Ints chosen = stages == 1 ? Of(playerSelectLightFactorDic, OwnNumber()) : lightFactor;
        id += stages * 100'000 + FactorTier(chosen) * 10;
    }
    const std::string first = DrawCardReward(id), second = DrawCardReward(id + 10'000);
    return first + "%" + second + "%" + DrawCardReward(id + 20'000);
}

std::string RoomCustomDataManager::GetGoToScene(int level) const {
    return DrawScene(*BigMapConfig::Instance->Get(bigMapName + std::to_string(level)), enterSceneName,
                     LvRandom::RangeNormal);
}

void RoomCustomDataManager::EnterNode(const BigMapNode& node, const std::string& fromScene) {
    if (syncedDataSceneName != fromScene) return;
    RoomProperties properties, expected;
    LeaveScene(properties, node.scene, {});
    properties.Set(&RoomState::bigMapPathIndex, bigMapPathIndex - 1);
    SetBigMapConfig(properties, node.cardRewards, std::to_string(node.layer * 100 + node.position));
    expected.Set(&RoomState::syncedDataSceneName, fromScene);
    properties.Publish(expected.table);
}

void RoomCustomDataManager::SetBigMapConfig(RoomProperties& properties, const std::string& cardRewards,
                                            const std::string& btnpos) const {
    Strings path = btnpos == "00" ? Strings() : curposIndex;
    path.push_back(btnpos);
    properties.Set(&RoomState::hookCardRewardRandomConfig, cardRewards.empty() ? "$" : cardRewards);
    properties.Set(&RoomState::curposIndex, path);
}

}  // namespace vobrk
