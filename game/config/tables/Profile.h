#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Pictures for a player's profile. Everybody has "10000".
CONFIG_TABLE(PlayerHeadConfig, {
    std::string ID;
    std::string SpritePath;
    int Rarity;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    int SpecialAppearanceType;
    std::string SpecialAppearanceParams;
    bool ShowWhenOwned;
});

// Frames around these pictures. Everybody has "12000".
CONFIG_TABLE(PlayerHeadFrameConfig, {
    std::string ID;
    std::string SpritePath;
    int Rarity;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    int SpecialAppearanceType;  // 1: SpecialAppearanceParams shows the name, at the place of "{0}"
    std::string SpecialAppearanceParams;
    bool ShowWhenOwned;
});

// Titles. Everybody has "10000".
CONFIG_TABLE(PlayerTitleConfig, {
    std::string ID;
    std::string SpritePath;
    int Rarity;
    int IsSweep;        // 1: a light runs over the badge, as the next nine say
    std::string Color;  // in HTML notation
    float Power, Speed, LargeWidth, LittleWidth, Length, SkewRadio, IntervalTime, ActiveTime;
    std::string NameContent_TxLocalize, Name_TxLocalize, Introduce_TxLocalize;
    int SpecialAppearanceType;  // entrance over a character; -1: none
    // scale, height, seconds, then red, green and blue of the outline
    std::vector<float> SpecialAppearanceParams;
    std::string SpecialAppearanceAnimPath;
    bool ShowWhenOwned;
    KEY_OF(CardConfig) std::string OwnedGetCardID;    // a card for every player who owns it
    KEY_OF(CardConfig) std::string WearingGetCardID;  // a card for players who wear it
    std::string OutsideImage;
});

// Emojis of the chat.
CONFIG_TABLE(PlayerEmojiConfig, {
    std::string ID;
    std::string SpritePath;
    std::string ResourcePath;  // an animator, or a template for a big one
    int Rarity;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    bool IsBigEmoji;
    int SpecialAppearanceType;
    std::string SpecialAppearanceParams;
    bool ShowWhenOwned;
    int IsExplicitShow;  // 1: in the exchange shop
    int ExplicitShowType;
    KEY_OF(MaterialConfig) int ExplicitMoneyType;
    int ExplicitMoneyNum;
    std::string Discount_TxLocalize;
});

// Honours of the memoirs.
CONFIG_TABLE(NewHonorTypeConfig, {
    int ID;
    std::string Sprite, Name_TxLocalize;
});

}  // namespace vobrk
