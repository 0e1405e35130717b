#pragma once
#include "engine/world/SerializeData.h"
#include "game/core/SceneName.h"

namespace vobrk {

// Whether to defeat a boss is what the level is about: its name or its data say so.
inline bool IsBossRoom() { return SceneName::IsBoss() || !SceneSerializeData::Value("Boss").empty(); }

}  // namespace vobrk
