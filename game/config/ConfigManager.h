#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

class IConfig;

// Returns the texts of tables.
class ILoadConfig {
public:
    virtual ~ILoadConfig() = default;
    // Throws if there is no such text.
    virtual std::string LoadConfig(std::string_view configName) = 0;
};

// Loads the design tables and knows which ones are in use. For the main thread only.
class ConfigManager {
public:
    // Loads all tables and computes what depends on them. Does so only once, unless `isForceLoad` is set. If
    // a text is bad, the exception says where, and the tables in use don't change.
    static void Init(ILoadConfig& configFunc, bool isForceLoad);
    static bool isInit();

    // Loads one table again. Does nothing if there is no such table.
    static void InitConfig(ILoadConfig& configFunc, std::string_view configName);
    static void LoadInstance(std::string_view configName, std::string_view text);

    // The tables in use, in the order of ConfigMap::list.
    static std::vector<IConfig*> configDic();
};

}  // namespace vobrk
