#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(GoldConfig, {
    std::string ID;
    std::string PrefabName;
    int Money, Type, Rarity;
    std::string Sprite, Name_TxLocalize, Introduce_TxLocalize;
});

CONFIG_TABLE(GoldFallConfig, {
    std::string ID;
    int FallType;
    std::vector<std::string> Gold;
    std::vector<int> Probability, Num;
    bool IsUseLevelManager;
});

CONFIG_TABLE(MaterialFallConfig, {
    std::string ID;
    std::vector<int> MaterialConfig, Num;
    int Rarity;
    std::string Name_TxLocalize, Introduction_TxLocalize, SpritePath;
    int IsAnimator;
    std::string AnimatorPath, BottleConfig, PrefabPath;
    int Clolor, IsAutoPickUp;
    bool showInBackpack;
});

CONFIG_TABLE(TreasureConfig, {
    std::string ID;
    int SurelyNum;
    std::vector<int> Type;
    std::vector<std::string> ItemId;
    std::vector<int> Probability, Num;
    bool IsUseLevelManager;
    int DelayTime;
    std::string PrefabName;
    int TreasureType;
    std::string Name_TxLocalize;
    int Color;
    std::string Introduce_TxLocalize, FallSoundEffect, OpenSoundEffect;
    int IsDisappear;
    bool LootBoxIndependentRewards, LootBoxSameRewards, LootBoxShareable;
    std::vector<int> LootBoxSize;
    std::string LootBoxSprite, LootBoxAnimator;
});

CONFIG_TABLE(TreasureFallConfig, {
    std::string ID;
    int FallType;
    std::vector<std::string> Treasure;
    std::vector<int> Probability, Num;
});

CONFIG_TABLE(FallDirectlyConfig, {
    std::string ID;
    int FallType;
    std::vector<int> ItemType;
    std::vector<std::string> ItemConfig;
    std::vector<int> Probability, Num;
});

}  // namespace vobrk
