#pragma once
#include "game/config/ConfigManager.h"
#include "game/core/ParceloManager.h"

namespace vobrk {

// Reads the tables' texts from the assets, such as "^^CardConfig.txt".
class AssetLoadConfig : public ILoadConfig {
public:
    explicit AssetLoadConfig(UnloadChoice choice) : choice(choice) {}
    std::string LoadConfig(std::string_view configName) override;

private:
    UnloadChoice choice;
};

}  // namespace vobrk
