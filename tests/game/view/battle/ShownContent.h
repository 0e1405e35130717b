#pragma once
#include "engine/assets/AssetPackage.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/ConfigManager.h"

namespace vobrk {

// The game's own templates and rows, and a screen to see them on.
struct ShownContent {
    ShownContent() {
        AssetPackage::Default().AddFolder("content");
        AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
        ConfigManager::Init(tables, true);
        Stage::Open(Screen::InMemory(64, 36));
        World::KeepAcrossScenes(World::Instantiate("^^GlobalSerializeData.prefab"));
    }
};

}  // namespace vobrk
