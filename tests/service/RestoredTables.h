#pragma once
#include "game/config/AssetLoadConfig.h"
#include "game/config/ConfigManager.h"

namespace vobrk {

// At the end of a test that has changed some, the tables are the content's again.
struct RestoredTables {
    ~RestoredTables() {
        AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
        ConfigManager::Init(tables, true);
    }
};

}  // namespace vobrk
