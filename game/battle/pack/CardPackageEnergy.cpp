#include "game/battle/pack/CardPackageEnergy.h"

#include "engine/base/Log.h"
#include "game/config/tables/Settings.h"

namespace vobrk::Utils {

std::vector<int> CardPackageEnergyList() {
    const auto* cards = BaseSettingConfig::Instance->Get("NormalNewCardPackageCardNum");
    const auto* energy = BaseSettingConfig::Instance->Get("CardPackageLevelUp");
    if (static_cast<int>(energy->Value3.size()) == cards->Value1) return energy->Value3;
    Log::Error("BaseSettingConfig 中NormalNewCardPackageCardNum和CardPackageLevelUp 长度不对应");
    return std::vector<int>(static_cast<size_t>(cards->Value1), 100);
}

int CardPackageLevel(int energy) {
    int level = 0;
    for (int needed : CardPackageEnergyList()) {
        energy -= needed;
        if (energy < 0) break;
        level++;
    }
    return level;
}

}  // namespace vobrk::Utils
