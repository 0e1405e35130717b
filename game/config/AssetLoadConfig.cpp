#include "game/config/AssetLoadConfig.h"

#include "engine/assets/AssetPackage.h"
#include "engine/base/Text.h"

namespace vobrk {

std::string AssetLoadConfig::LoadConfig(std::string_view configName) {
    return ParceloManager::Instance()->LoadSync<TextAsset>(Text("^^{0}.txt", configName), choice)->text;
}

}  // namespace vobrk
