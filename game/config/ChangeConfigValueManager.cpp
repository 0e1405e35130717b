#include "game/config/ChangeConfigValueManager.h"

#include "engine/base/Log.h"
#include "game/config/ConfigHelper.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Settings.h"

namespace vobrk {

namespace {

using Change = ChangeBaseSettingConfig::Row;

// Only these tables can change; a change for any other is passed over.
IConfig* TableOf(const Change& change) {
    std::string_view name = change.RePlacedConfig;
    if (change.IsString != 0 && name == NewTreasureConfig::Name) return NewTreasureConfig::Instance;
    if (change.IsString == 0 && name == CardConfig::Name) return CardConfig::Instance;
    if (change.IsString == 0 && name == BaseSettingConfig::Name) return BaseSettingConfig::Instance;
    return nullptr;
}

void Apply(const Change& change) {
    IConfig* table = TableOf(change);
    if (!table) return;
    int to = change.IsString ? table->TryGetListIndex(change.BeReplacedIntID)
                             : table->TryGetListIndex(change.BeReplacedStringID);
    int from = change.IsString ? table->TryGetListIndex(change.RePlacedIntID)
                               : table->TryGetListIndex(change.RePlacedStringID);
    if (to < 0 || from < 0) return Log::Error("ChangeBaseSettingConfig {0}: no such row", change.ID);
    table->CopyRow(to, from);
}

}  // namespace

void ChangeConfigValueManager::ChangeConfig(int64_t serverTime, const std::vector<Announced>& datas,
                                            ILoadConfig& configFunc) {
    std::vector<const Change*> valid;
    for (const Announced& data : datas) {
        const Change* change = ChangeBaseSettingConfig::Instance->TryGet(data.ID);
        if (!change) {
            Log::Error("ChangeBaseSettingConfig {0} 找不到", data.ID);
        } else if (data.replacedTime >= serverTime) {
            valid.push_back(change);
        } else if (IConfig* table = TableOf(*change); table && table->IsChanged()) {
            Contained("ended changes",
                      [&] { ConfigManager::InitConfig(configFunc, change->RePlacedConfig); });
        }
    }
    for (const Change* change : valid) Apply(*change);
    if (!datas.empty()) Contained("card indexes", ConfigHelper::Init);
}

}  // namespace vobrk
