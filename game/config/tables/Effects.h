#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Ships, each with its parts in the same order.
CONFIG_TABLE(ShipEffectConfig, {
    std::string ID;
    std::string ShipEffectSpritePath;
    KEY_OF(ShipBodyEffectConfig) std::vector<std::string> ShipItemEffectID;
    std::vector<std::string> ShipItemSpritePath;
    int Rarity;
    std::string ShipName_TxLocalize;
    std::vector<std::string> ShipItemName_TxLocalize, ShipItemTypeName_TxLocalize;
    std::string ExplicitPostBGPath;
    int IsExplicitShow;  // 1: in the exchange shop
    int ExplicitShowType;
    KEY_OF(MaterialConfig) int ExplicitMoneyType;
    int ExplicitMoneyNum;
    std::string Discount_TxLocalize;
});

// Parts of ships.
CONFIG_TABLE(ShipBodyEffectConfig, {
    std::string ID;
    int Type;  // 100 hull, 101 deck, 102 figures, 103 tentacles, 104 torches, 105 rails, 106 factor equipment
    std::string ShipBodyEffectSpritePath;  // with "{0}" for the number of a tentacle or rail
    std::string FireBornAnimationPath, DummyAnimationPath, FactorEquipAnimationPath,
        FireBronAnimationRoomPath, DummyAnimationRoomPath, FactorEquipAnimationRoomPath;
    int Rarity;
    std::string ShipBodyName_TxLocalize, ShipBodyTypeName_TxLocalize, ShipEffectUISpritePath;
});

// Trails behind a character. Ids that contain "OriginEffect" stand for no trail.
CONFIG_TABLE(PlayerTrailEffectConfig, {
    std::string ID;
    KEY_OF(PrefabInitConfig) std::string TrailEfffectPrefabPath;
    std::string UISprite;
    int Rarity, EffectType, NeedNumType;
    std::string NeedNumConfig;
    int NeedNum;
    std::string EffectName_TxLocalize, EffectUiSpritePath;
    int IsExplicitShow;  // 1: in the exchange shop
    int ExplicitShowType;
    KEY_OF(MaterialConfig) int ExplicitMoneyType;
    int ExplicitMoneyNum;
    std::string Discount_TxLocalize, SoundEffectPath;
    int SoundIntervalsTime;  // in hundredths of a second
    std::string TrailSpritePath, AnimatorPath;
});

// How a character appears and comes back to life.
CONFIG_TABLE(BirthAndEesurrectionEffectConfig, {
    std::string ID;
    std::string BirthEffectSpritePath, ReliveEffectSpritePath, PlayerBirthAnimatorPath,
        PlayerReliveAnimatorPath, UISprite;
    int Rarity;
    int EffectType;  // 1: for sale in the effects panel, for the price in the next three columns
    KEY_OF(MaterialConfig) int NeedNumType;
    std::string NeedNumConfig;
    int NeedNum;
    std::string EffectName_TxLocalize, EffectUiSpritePath;
    int IsExplicitShow;  // 1: in the exchange shop
    int ExplicitShowType;
    KEY_OF(MaterialConfig) int ExplicitMoneyType;
    int ExplicitMoneyNum;
    std::string Discount_TxLocalize;
});

}  // namespace vobrk
