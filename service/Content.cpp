#include "service/Content.h"

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "game/config/AssetLoadConfig.h"
#include "game/words/FilterSensitiveWords.h"

namespace vobrk {

void LoadContent(const std::string& folder) {
    AssetPackage::Default().AddFolder(folder);
    Localisation::RefreshSources();
    AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
    ConfigManager::Init(tables, false);
    FilterSensitiveWords::Init();
}

}  // namespace vobrk
