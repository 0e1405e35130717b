#pragma once
#include "engine/assets/AssetPackage.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/ConfigManager.h"

namespace vobrk {

// The game's own tables, for tests that play with them. Put this base before BattleTest, which begins a
// battle at once.
struct OnlyGameTables {
    OnlyGameTables() {
        AssetPackage::Default().AddFolder("content/tables");
        AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
        ConfigManager::Init(tables, true);
    }
};
// With the templates of its battles.
struct GameTables : OnlyGameTables {
    GameTables() { AssetPackage::Default().AddFolder("content/battle"); }
};

}  // namespace vobrk
