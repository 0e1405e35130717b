#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(CardConfig, {
    std::string ID;
    std::vector<std::string> BuffSkill;
    bool IsLock;
    std::vector<std::string> ExtraCardComboCardConfig;
    std::string Name_TxLocalize, Introduction_TxLocalize, Icon, Sprite, CardTypeSprite;
    int CardRarity, PickUpAsOther;
    std::string GameSprite, PrefabPath, CardLevelSpritePath;
    int IsAutoPickUp;
    bool IsCollect;
});

CONFIG_TABLE(CardComboConfig, {
    std::string ID;
    std::vector<std::string> BuffSkill, CardConfig;
    std::vector<int> Num;
    int NeedNum;
    std::vector<std::string> WeaponConfig;
    std::vector<int> WeaponDamageType;
    std::string IconSpritePath, Name_TxLocalize, Introduction_TxLocalize;
});

CONFIG_TABLE(CardPackageConfig, {
    std::string ID;
    std::vector<std::string> CardConfig;
    std::vector<int> Probability;
    int PackageProbability;
    std::vector<std::string> SpecialCharacterConfig;
    std::vector<int> GradeOfCard;
    std::string Sprite, DisactiveSprite;
    int MoneyType, MoneyNum;
    std::string Name_TxLocalize;
});

CONFIG_TABLE(NewCardPackageConfig, {
    std::string ID;
    bool IsCollect;
    int Probability, CardPoolProbability, Level, MaterialConfig;
    std::vector<int> LevelUpNeedMaterialNum;
    int Rarity, NewCardTypeConfig;
    std::string UISpriteBig, EditorSprite, CardExplanation_TxLocalize;
    std::vector<std::string> MutuallyExclusiveCard;
    bool CanExchange;
});

CONFIG_TABLE(NewCardTypeConfig, {
    int ID;
    std::string CardBackSprite, Sprite, UISmallSprite, PageSprite, Name_TxLocalize;
    int Recommendation;
});

}  // namespace vobrk
