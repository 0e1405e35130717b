#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(NewTowerConfig, {
    int ID;
    std::vector<std::string> FactorUISpriteSmall, Factor_TxLocalize;
    std::vector<int> TowerLevel, NewTreasureConfig;
    int CardSurelyNum;
    std::vector<int> CardProbability;
    std::vector<std::string> CardConfig, PlayerCardConfig;
});

CONFIG_TABLE(NewDeepDarkConfig, {
    int ID;
    std::vector<std::string> FactorUISpriteSmall, Factor_TxLocalize;
    std::vector<int> DeepDarkLevel, NewTreasureConfig;
    int CardSurelyNum;
    std::vector<int> CardProbability;
    std::vector<std::string> CardConfig, PlayerCardConfig;
});

CONFIG_TABLE(DeepDarkMapConfig, {
    int Index;
    std::string ID;
});

CONFIG_TABLE(NewIDBConfig, {
    int ID;
    std::string PosterUISpritePath, ModeName_TxLocalize, ModeIntroduce_TxLocalize;
    std::vector<std::string> FactorName_TxLocalize, Factor_TxLocalize;
    std::vector<int> TowerLevel, NewTreasureConfig, TowerLevelDifficult, NewTreasureConfigDifficult;
    int CardSurelyNum;
    std::vector<int> CardProbability;
    std::vector<std::string> CardConfig, PlayerCardConfig, StarIDBConfig;
    std::vector<int> StarIDBUnlockNum;
});

CONFIG_TABLE(AffixationConfig, {
    std::string ID;
    int FreeEnterNum, PayEnterNum;
    std::vector<int> FreeType;
    std::vector<std::string> FreeConfig;
    std::vector<int> FreeNum, PayType;
    std::vector<std::string> PayConfig;
    std::vector<int> PayNum;
    std::vector<std::string> BoxID;
    std::vector<int> OpenBoxNeedNum;
});

CONFIG_TABLE(UnlockItemConfig, {
    int ID;
    int Color, Type;
    std::string SpritePath, Name_TxLocalize;
    int NeedCertificateNum;
    std::string Introduce_TxLocalize, UnlockSoundEffect;
    int GameType, Level;
    std::string NOKIntroduce_TxLocalize;
});

}  // namespace vobrk
