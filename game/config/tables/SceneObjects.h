#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Objects that share a template: the template's address, and the values that its set-up component gives them.
// What the numbered values mean depends on that component; the remarks here are for characters. Only the map
// editor uses seven of the columns.
CONFIG_TABLE(PrefabInitConfig, {
    std::string ID;
    std::string BasePrefabName;  // the template's address
    std::string Value1;          // key of PropertyConfig
    std::vector<int> Value2;     // scale x and y, place x and y of the picture, its scale x and y
    std::string Value3;          // sprite
    std::string Value4;          // animator
    std::string SkelvPath;       // skeleton, used instead of sprite and animator
    std::string Value5;          // behaviour tree
    std::string Value6;          // talk tree of an NPC
    KEY_OF(NPCTalkConfig) std::string Value7;
    std::string Value8;  // whether it can't talk
    KEY_OF(PropertyAdditionConfig) std::vector<std::string> Value9;
    std::vector<int> Value10;  // size of the collider, then of the hit box
    int Value11;               // how long its tree waits at the start
    bool Value12;              // can't be aimed at
    bool Value13;              // stops bullets of its own camp
    int value14;               // camp; 0: the template's
    bool value15;              // appears without an effect
    bool value16;              // its health doesn't depend on the level
    KEY_OF(TalkSelfConfig) std::string Value17;
    std::string Value18;       // behaviour tree for walking around
    bool Value19;              // dies without an animation
    std::vector<int> Value20;  // place of the shadow; -100000 first: none
    bool Value21;              // kinematic
    KEY_OF(SkinConfig) std::string Value22;
    int Value23;                // 1: only a trigger; 2: has a collider without a camp
    int Value24;                // mass in tenths; 0: 1
    std::vector<bool> Value25;  // an NPC is picked up; its buffs show no icons
    bool Value26;               // an NPC's talk is not kept in the run
    bool Value27;               // its equipment doesn't depend on the level
    int Value28;                // height of the weapon; 0: the template's
    std::string MapEditorFolderName;
    int MapEditorType;
    std::string MapEditorCreatePrefabPath;
    std::vector<int> MapEditorSize;
    bool IsAutoCreateBoxCollider, IsBulletNoCollide, MapEditorSetPathNode;
    std::vector<int> OtherCreatePrefabProbaility;  // chances that another object is created instead
    KEY_OF(PrefabInitConfig) std::vector<std::string> OtherCreatePrefabPath;
});

// Things in a scene that can be destroyed: walls, boxes and the bodies of traps.
CONFIG_TABLE(StaticSceneObjConfig, {
    std::string ID;
    int HurtType;                        // 0: loses health by the damage; otherwise one point for each hit
    std::vector<int> CanHurtDamageType;  // empty: all
    int MaxHp, MaxShied;
    int ReboundParam;     // added to the rebound of an entity that bounces off
    int LiveTime;         // -1: no limit
    int DestroyLastTime;  // between its end and its drops
    KEY_OF(GoldFallConfig) std::vector<std::string> GoldFall;
    KEY_OF(TreasureFallConfig) std::vector<std::string> TreasureFall;
    KEY_OF(FallDirectlyConfig) std::vector<std::string> FallDirectly;
    std::string DestroySound;
    KEY_OF(PrefabInitConfig) std::vector<std::string> DestroyEffect;
});

// Traps. They have three kinds of skills: at intervals, when they are destroyed, and in cycles.
CONFIG_TABLE(TrapConfig, {
    std::string ID;
    KEY_OF(StaticSceneObjConfig) std::string StaticSceneObj;
    KEY_OF(SkillHolderConfig) std::string SkillHolder;
    std::vector<int> IndexUsePerMillisec;  // pairs: container, interval
    KEY_OF(SkillHolderConfig) std::string SkillHolderOnDestroy, KeepSkillHolder;
    // groups of six: delay, the times of start, hold, end and pause, and the container that is used during
    // hold
    std::vector<int> KeepSkillHolderUseParam;
});

}  // namespace vobrk
