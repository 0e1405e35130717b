#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(PlayerHeadConfig, {
    std::string ID;
    std::string SpritePath;
    int Rarity;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    int SpecialAppearanceType;
    std::string SpecialAppearanceParams;
    bool ShowWhenOwned;
});

CONFIG_TABLE(PlayerHeadFrameConfig, {
    std::string ID;
    std::string SpritePath;
    int Rarity;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    int SpecialAppearanceType;
    std::string SpecialAppearanceParams;
    bool ShowWhenOwned;
});

CONFIG_TABLE(PlayerTitleConfig, {
    std::string ID;
    std::string SpritePath;
    int Rarity, IsSweep;
    std::string Color;
    float Power, Speed, LargeWidth, LittleWidth, Length, SkewRadio, IntervalTime, ActiveTime;
    std::string NameContent_TxLocalize, Name_TxLocalize, Introduce_TxLocalize;
    int SpecialAppearanceType;
    std::vector<float> SpecialAppearanceParams;
    std::string SpecialAppearanceAnimPath;
    bool ShowWhenOwned;
    std::string OwnedGetCardID, WearingGetCardID, OutsideImage;
});

CONFIG_TABLE(PlayerEmojiConfig, {
    std::string ID;
    std::string SpritePath, ResourcePath;
    int Rarity;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    bool IsBigEmoji;
    int SpecialAppearanceType;
    std::string SpecialAppearanceParams;
    bool ShowWhenOwned;
    int IsExplicitShow, ExplicitShowType, ExplicitMoneyType, ExplicitMoneyNum;
    std::string Discount_TxLocalize;
});

CONFIG_TABLE(NewHonorTypeConfig, {
    int ID;
    std::string Sprite, Name_TxLocalize;
});

}  // namespace vobrk
