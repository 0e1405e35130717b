#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(BaseSettingConfig, {
    std::string ID;
    int Value1;
    std::vector<std::string> Value2;
    std::vector<int> Value3, Value4, Value5;
});

CONFIG_TABLE(ChangeBaseSettingConfig, {
    std::string ID;
    std::string RePlacedConfig;
    int IsString;
    std::string BeReplacedStringID, RePlacedStringID;
    int BeReplacedIntID, RePlacedIntID;
    int64_t EndTime;
});

CONFIG_TABLE(ChannelIDConfig, {
    std::string ID;
    std::string URL, Icon, IconUrl, AppraiseUrl, TypeName;
});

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
