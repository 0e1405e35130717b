#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(PrefabInitConfig, {
    std::string ID;
    std::string BasePrefabName, Value1;
    std::vector<int> Value2;
    std::string Value3, Value4, SkelvPath, Value5, Value6, Value7, Value8;
    std::vector<std::string> Value9;
    std::vector<int> Value10;
    int Value11;
    bool Value12, Value13;
    int value14;
    bool value15, value16;
    std::string Value17, Value18;
    bool Value19;
    std::vector<int> Value20;
    bool Value21;
    std::string Value22;
    int Value23, Value24;
    std::vector<bool> Value25;
    bool Value26, Value27;
    int Value28;
    std::string MapEditorFolderName;
    int MapEditorType;
    std::string MapEditorCreatePrefabPath;
    std::vector<int> MapEditorSize;
    bool IsAutoCreateBoxCollider, IsBulletNoCollide, MapEditorSetPathNode;
    std::vector<int> OtherCreatePrefabProbaility;
    std::vector<std::string> OtherCreatePrefabPath;
});

CONFIG_TABLE(StaticSceneObjConfig, {
    std::string ID;
    int HurtType;
    std::vector<int> CanHurtDamageType;
    int MaxHp, MaxShied, ReboundParam, LiveTime, DestroyLastTime;
    std::vector<std::string> GoldFall, TreasureFall, FallDirectly;
    std::string DestroySound;
    std::vector<std::string> DestroyEffect;
});

CONFIG_TABLE(TrapConfig, {
    std::string ID;
    std::string StaticSceneObj, SkillHolder;
    std::vector<int> IndexUsePerMillisec;
    std::string SkillHolderOnDestroy, KeepSkillHolder;
    std::vector<int> KeepSkillHolderUseParam;
});

}  // namespace vobrk
