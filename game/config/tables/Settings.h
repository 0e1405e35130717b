#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Global settings by name. The code that reads a setting knows which of the values it uses.
CONFIG_TABLE(BaseSettingConfig, {
    std::string ID;
    int Value1;                       // a switch, number, limit, id or time
    std::vector<std::string> Value2;  // keys, paths or sounds
    std::vector<int> Value3, Value4, Value5;
});

// Rows that take the values of others while the server says so. Cards and settings use the text keys, reward
// boxes the int keys.
CONFIG_TABLE(ChangeBaseSettingConfig, {
    std::string ID;              // the name that the login reply uses
    std::string RePlacedConfig;  // the table
    int IsString;                // 0: the text keys count
    std::string BeReplacedStringID, RePlacedStringID;
    int BeReplacedIntID, RePlacedIntID;
    int64_t EndTime;
});

// The channels through which the game is sold.
CONFIG_TABLE(ChannelIDConfig, {
    std::string ID;   // an app id, or "{app id}|{board id}" for the notice board
    std::string URL;  // the notice board's text
    std::string Icon, IconUrl;
    std::string AppraiseUrl;  // the store page for ratings
    std::string TypeName;
});

// One column of each usual type, for tests. The game doesn't use it.
CONFIG_TABLE(SampleConfig, {
    int ID;
    std::string Name;
    int IconID;
    float NumericalRate;
    int64_t ItemID;
    std::vector<int> BuffId;
    bool IsAI;
});

}  // namespace vobrk
