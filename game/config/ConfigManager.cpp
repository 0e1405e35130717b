#include "game/config/ConfigManager.h"

#include "engine/base/Jobs.h"
#include "engine/base/Kept.h"
#include "game/config/ConfigHelper.h"
#include "game/config/ConfigMap.h"
#include "game/config/IConfig.h"

namespace vobrk {

namespace {

using Tables = std::vector<std::unique_ptr<IConfig>>;

struct TablesState {
    ~TablesState() {
        for (const TableClass& tableClass : ConfigMap::list()) tableClass.setInstance(nullptr);
    }

    bool isInit = false;
    Tables current{ConfigMap::list().size()};
    Tables replaced;  // kept because code may still hold their rows
};
Kept<TablesState> tablesState{Lifetime::Process};

// Puts these tables into use, and returns those that they replace.
void Exchange(Tables& tables) {
    for (size_t i = 0; i < tables.size(); i++) {
        ConfigMap::list()[i].setInstance(tables[i].get());
        std::swap(tablesState->current[i], tables[i]);
    }
}

void Retire(std::unique_ptr<IConfig> table) {
    if (table) tablesState->replaced.push_back(std::move(table));
}

}  // namespace

void ConfigManager::Init(ILoadConfig& configFunc, bool isForceLoad) {
    if (tablesState->isInit && !isForceLoad) return;
    const auto& classes = ConfigMap::list();
    std::vector<std::string> texts;
    for (const TableClass& tableClass : classes) texts.push_back(configFunc.LoadConfig(tableClass.name));

    Tables tables(classes.size());
    Jobs::ForEachOrThrow(int(classes.size()),
                         [&](int i) { tables[i] = IConfig::Read(classes[i], texts[i]); });
    Exchange(tables);
    try {
        ConfigHelper::Init();
    } catch (...) {
        Exchange(tables);
        throw;
    }
    for (auto& old : tables) Retire(std::move(old));
    tablesState->isInit = true;
}

bool ConfigManager::isInit() { return tablesState->isInit; }

void ConfigManager::InitConfig(ILoadConfig& configFunc, std::string_view configName) {
    if (ConfigMap::Find(configName)) LoadInstance(configName, configFunc.LoadConfig(configName));
}

void ConfigManager::LoadInstance(std::string_view configName, std::string_view text) {
    const TableClass* tableClass = ConfigMap::Find(configName);
    auto table = IConfig::Read(*tableClass, text);
    tableClass->setInstance(table.get());
    std::swap(tablesState->current[tableClass - &ConfigMap::list()[0]], table);
    Retire(std::move(table));
}

std::vector<IConfig*> ConfigManager::configDic() {
    std::vector<IConfig*> tables;
    for (const auto& table : tablesState->current) {
        if (table) tables.push_back(table.get());
    }
    return tables;
}

}  // namespace vobrk
