#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(ShipEffectConfig, {
    std::string ID;
    std::string ShipEffectSpritePath;
    std::vector<std::string> ShipItemEffectID, ShipItemSpritePath;
    int Rarity;
    std::string ShipName_TxLocalize;
    std::vector<std::string> ShipItemName_TxLocalize, ShipItemTypeName_TxLocalize;
    std::string ExplicitPostBGPath;
    int IsExplicitShow, ExplicitShowType, ExplicitMoneyType, ExplicitMoneyNum;
    std::string Discount_TxLocalize;
});

CONFIG_TABLE(ShipBodyEffectConfig, {
    std::string ID;
    int Type;
    std::string ShipBodyEffectSpritePath, FireBornAnimationPath, DummyAnimationPath, FactorEquipAnimationPath,
        FireBronAnimationRoomPath, DummyAnimationRoomPath, FactorEquipAnimationRoomPath;
    int Rarity;
    std::string ShipBodyName_TxLocalize, ShipBodyTypeName_TxLocalize, ShipEffectUISpritePath;
});

CONFIG_TABLE(PlayerTrailEffectConfig, {
    std::string ID;
    std::string TrailEfffectPrefabPath, UISprite;
    int Rarity, EffectType, NeedNumType;
    std::string NeedNumConfig;
    int NeedNum;
    std::string EffectName_TxLocalize, EffectUiSpritePath;
    int IsExplicitShow, ExplicitShowType, ExplicitMoneyType, ExplicitMoneyNum;
    std::string Discount_TxLocalize, SoundEffectPath;
    int SoundIntervalsTime;
    std::string TrailSpritePath, AnimatorPath;
});

CONFIG_TABLE(BirthAndEesurrectionEffectConfig, {
    std::string ID;
    std::string BirthEffectSpritePath, ReliveEffectSpritePath, PlayerBirthAnimatorPath,
        PlayerReliveAnimatorPath, UISprite;
    int Rarity, EffectType, NeedNumType;
    std::string NeedNumConfig;
    int NeedNum;
    std::string EffectName_TxLocalize, EffectUiSpritePath;
    int IsExplicitShow, ExplicitShowType, ExplicitMoneyType, ExplicitMoneyNum;
    std::string Discount_TxLocalize;
});

}  // namespace vobrk
