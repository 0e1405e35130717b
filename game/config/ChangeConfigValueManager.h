#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/config/ConfigManager.h"

namespace vobrk {

// Lets rows take the values of others as long as the server says so: a card, a reward box or a setting is
// then another one under its own key.
class ChangeConfigValueManager {
public:
    struct Announced {
        std::string ID;        // of ChangeBaseSettingConfig
        int64_t replacedTime;  // when it ends
    };

    // For what a login announces, and its time. Tables with changes that have ended are read anew through
    // `configFunc`; then the others apply in order.
    static void ChangeConfig(int64_t serverTime, const std::vector<Announced>& datas,
                             ILoadConfig& configFunc);
};

}  // namespace vobrk
