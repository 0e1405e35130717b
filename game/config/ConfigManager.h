#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

class IConfig;

// Where tables' texts come from.
class ILoadConfig {
public:
    virtual ~ILoadConfig() = default;
    // Throws when there is no such text.
    virtual std::string LoadConfig(std::string_view configName) = 0;
};

// Loads the design tables and knows those in use. Main thread only.
class ConfigManager {
public:
    // Loads all tables and what is derived from them, once unless forced. When any text is bad, the exception
    // says where, and the tables in use stay in use.
    static void Init(ILoadConfig& configFunc, bool isForceLoad);
    static bool isInit();

    // Loads one table; a name that no table has does nothing.
    static void InitConfig(ILoadConfig& configFunc, std::string_view configName);
    static void LoadInstance(std::string_view configName, std::string_view text);

    // The tables in use, in the order of ConfigMap::list.
    static std::vector<IConfig*> configDic();
};

}  // namespace vobrk
