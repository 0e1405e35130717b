#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/config/ConfigManager.h"

namespace vobrk {

// The server can replace the values of some rows for a while. Then a card, a reward box or a setting is
// another one under its own key.
class ChangeConfigValueManager {
public:
    struct Announced {
        std::string ID;        // a key of ChangeBaseSettingConfig
        int64_t replacedTime;  // when it ends
    };

    // Applies the changes that a login announces, at the server's time. First it reads tables again that
    // earlier announcements have changed, through `configFunc`. Then it applies all changes that still hold,
    // in order. During a run nothing changes, since the other players keep their rows: the last announcement
    // then waits until the run is over.
    static void ChangeConfig(int64_t serverTime, std::vector<Announced> datas,
                             std::shared_ptr<ILoadConfig> configFunc);
};

}  // namespace vobrk
