#pragma once
#include "engine/assets/AssetPackage.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/ConfigManager.h"

namespace vobrk {

// The game's own tables and templates of battles, for tests that play with them. A base before BattleTest,
// which begins a battle at once.
struct GameTables {
    GameTables() {
        for (const char* folder : {"content/tables", "content/battle"})
            AssetPackage::Default().AddFolder(folder);
        AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
        ConfigManager::Init(tables, true);
    }
};

}  // namespace vobrk
