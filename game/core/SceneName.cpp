#include "game/core/SceneName.h"

#include "engine/world/SerializeData.h"
#include "game/core/SerializeDataKey.h"

namespace vobrk {

void SceneName::AfterSceneUnloaded(std::string_view newSceneName) {
    state->last = std::move(state->current);
    state->current = newSceneName;
}

bool SceneName::IsBoss() {
    return Contains(Scene_Boss) || !SceneSerializeData::Value(SerializeDataKey::BossKey).empty();
}

int SceneName::ToGameType(std::string_view name) {
    if (name.empty()) name = current();
    auto contains = [&](std::string_view part) { return name.find(part) != name.npos; };
    // In this order: a name may hold several of them.
    if (contains(Scene_Tower)) return 1;
    if (contains(Scene_SkyBottle)) return 3;
    if (name == Scene_DreamDramaMap) return 4;
    if (contains(Scene_DeepDark)) return 5;
    if (contains(Scene_ActivitySpecial)) return 6;
    if (name.starts_with(Scene_SZBattle)) return 7;
    if (name.starts_with(Scene_Season)) return 8;
    if (contains(Scene_NewTw)) return 11;
    if (contains(Scene_IDB)) return 12;
    if (contains(Scene_EchoDream)) return 13;
    return 0;
}

int SceneName::ToDifficulty(std::string_view name) {
    if (name.empty()) name = current();
    return name.find("Difficult_") != name.npos || name.find("DifficultIDB_") != name.npos ? 1 : 0;
}

std::string SceneName::BigMapSceneToBaseBigMap(std::string_view name) {
    if (name == "BigMapFirst") return "BigMap";
    std::string base(name);
    constexpr std::string_view difficult = "Difficult_";
    for (size_t at; (at = base.find(difficult)) != base.npos;) base.erase(at, difficult.size());
    return base;
}

}  // namespace vobrk
