#pragma once
#include <map>
#include <stdexcept>

#include "game/config/ConfigManager.h"

namespace vobrk {

// Texts for all tables. They are empty, except for those given here and those that every game needs.
class TextsOfTables : public ILoadConfig {
public:
    using Texts = std::map<std::string, std::string, std::less<>>;

    TextsOfTables(std::initializer_list<Texts::value_type> list) : texts(list) {
        texts.try_emplace("BaseSettingConfig", "BaseCardPackage$$$$$\nBaseRandomCardPackage$$$$$");
    }

    std::string LoadConfig(std::string_view configName) override {
        loads++;
        if (configName == missing) throw std::runtime_error("missing");
        auto text = texts.find(configName);
        return text == texts.end() ? "" : text->second;
    }

    Texts texts;
    std::string missing;
    int loads = 0;
};

}  // namespace vobrk
