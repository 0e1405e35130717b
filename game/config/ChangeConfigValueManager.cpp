#include "game/config/ChangeConfigValueManager.h"

#include <array>
#include <functional>
#include <utility>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/world/SceneLoader.h"
#include "game/config/ConfigHelper.h"
#include "game/config/TableClass.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"

namespace vobrk {

namespace {

using Change = ChangeBaseSettingConfig::Row;
using Announced = ChangeConfigValueManager::Announced;

// Only these tables can change. Changes for other tables are ignored.
std::array<IConfig*, 3> Changeable() {
    return {CardConfig::Instance, NewTreasureConfig::Instance, BaseSettingConfig::Instance};
}

IConfig* TableOf(const Change& change) {
    for (IConfig* table : Changeable()) {
        const bool hasNumbers = table == NewTreasureConfig::Instance;
        if (table->Class().name == change.RePlacedConfig && hasNumbers == (change.IsString != 0))
            return table;
    }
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

void ApplyAll(int64_t serverTime, const std::vector<Announced>& datas, ILoadConfig& configFunc) {
    bool isChanged = false;
    for (size_t i = 0; i < Changeable().size(); i++) {
        IConfig* table = Changeable()[i];
        table->Init();  // takes the digest first, since servers compare the original rows
        if (!table->IsChanged()) continue;
        Contained("ended changes", [&] {
            ConfigManager::InitConfig(configFunc, table->Class().name);
            Changeable()[i]->configName = table->configName;
        });
        isChanged = true;
    }
    for (const Announced& data : datas) {
        const Change* change = ChangeBaseSettingConfig::Instance->TryGet(data.ID);
        if (!change) {
            Log::Error("ChangeBaseSettingConfig {0} 找不到", data.ID);
        } else if (data.replacedTime >= serverTime) {
            Apply(*change);
            isChanged = true;
        }
    }
    if (isChanged) Contained("card indexes", ConfigHelper::Refresh);
}

bool IsOutsideRuns(std::string_view scene) {
    return scene == SceneName::Scene_Driver || scene == SceneName::Scene_Login ||
           scene == SceneName::Scene_Main || scene == SceneName::Scene_Lobby;
}

struct ChangeState {
    ChangeState() {
        SceneLoader::On().afterUnload.Add(Listener<std::string>([this](const std::string& scene) {
            if (afterRun && IsOutsideRuns(scene)) std::exchange(afterRun, nullptr)();
        }));
    }
    std::function<void()> afterRun;
};
Kept<ChangeState> changeState{Lifetime::Process};

}  // namespace

void ChangeConfigValueManager::ChangeConfig(int64_t serverTime, std::vector<Announced> datas,
                                            std::shared_ptr<ILoadConfig> configFunc) {
    if (IsOutsideRuns(SceneName::current())) {
        changeState->afterRun = nullptr;
        return ApplyAll(serverTime, datas, *configFunc);
    }
    changeState->afterRun = [=, datas = std::move(datas)] { ApplyAll(serverTime, datas, *configFunc); };
}

}  // namespace vobrk
