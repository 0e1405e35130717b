#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(SkillConfig, {
    std::string Id;
    std::string ClassName;
    int Target;
    std::vector<int> Damage, DamageType;
    int CriticalChance, CriticalDamageMul, AddBloodTarget;
    std::vector<int> AddBlood;
    int AddBloodBeatBackSpeed;
    std::vector<int> AddBloodBeHitSpecialTime;
    int AddBloodBeHitCannotUseTime;
    std::vector<int> AddBloodAddBuffSkillToHitProbability;
    std::vector<std::string> AddBloodAddBuffSkillToHit, AddBloodEffect;
    int BeatBackSpeed;
    std::vector<int> BeHitSpecialTime;
    int BeHitCannotUseTime, HitCannotUseTime, HitCannotRotateTime;
    std::vector<int> SpecialTime, DamageStateChangeTime;
    int MoveParamType;
    std::vector<int> MoveParam, AddBuffSkillToHitProbability;
    std::vector<std::string> AddBuffSkillToHit;
    std::vector<int> SpriteShake, SpriteFlyYOffset, ShakeCamera;
    int KillBeatBackSpeed;
    std::vector<int> KillSpriteFlyYOffset;
    int WarningTime, WarningEffectType, WarningType, WarningState, IsPlayWarningAnim;
    std::vector<std::string> CreatePrefabName;
    std::vector<int> PrefabNum;
    int SpreadDegree, BornPosType;
    std::string Launcher;
    int NumLimit, CollisionType;
    std::vector<int> AttackSize;
    int Radius;
    std::string CollisionTransformName;
    std::vector<std::string> HitEffect, BuffSkillName, BottleName, GoldFall, TreasureFall, FallDirectly;
    int Surelynum;
    std::vector<int> Type;
    std::vector<std::string> ItemId;
    std::vector<int> Probability, Num;
    bool HaveShoppingProtect;
    int FallType;
    std::string TransformPath;
    int TransformType;
    std::vector<std::string> TransformEffect;
    int IsPenetrateStaticObj, MoveType;
    std::vector<int> MoveOffset;
    int OffsetRadius, MaxLength, MinLength, FollowTime, MoveSpeed, AcceleratedSpeed, HitWidth, OffsetY;
    std::vector<std::string> FollowEffect, UseSkill;
    std::vector<int> UseSkillTimeParam;
    int EndDelayTime, InTime;
    std::vector<int> FadeInParam;
    std::vector<std::string> InEffect;
    std::vector<int> InEffectDelayTime;
    int OffTime, OutOffsetRadius, OutTime;
    std::vector<int> FadeOutParam;
    std::vector<std::string> OutEffect;
    std::vector<int> OutEffectDelayTime;
    std::vector<std::string> OutUseSkill;
    std::vector<int> UseSkillDelayTime;
    std::vector<std::string> Effect;
    std::string NormalSound;
    std::vector<std::string> HitSounds, ExtraSkill;
    std::vector<int> ExtraSkillDelayTime;
    std::vector<std::string> SkillAddition;
    std::string ScreenEffect;
});

CONFIG_TABLE(SkillHolderConfig, {
    std::string Id;
    std::vector<std::string> SkillContainerName, SkillComboName;
    std::vector<int> Type;
    std::string Name_TxLocalize;
    int Rarity;
    std::string Spirte, Introduction_TxLocalize;
    std::vector<std::string> PlayCharacterSkillAnimation;
});

CONFIG_TABLE(SkillContainerConfig, {
    std::string Id;
    std::vector<std::string> SkillConditionName, Skill;
    std::vector<int> NextSkillValidTime;
    int AccumlateTime;
    std::vector<std::string> AccumlateSkill;
    std::vector<int> NextAccumlateSkillValidTime, ComboLimit;
    std::vector<std::string> ComboLimitNeedBuffSkill;
    std::string AccumlateSound;
    std::vector<int> AccumulateEffectType;
    std::vector<std::string> AccumlateEffect, SpritePath;
    std::string Name_TxLocalize, Introduce_TxLocalize;
});

CONFIG_TABLE(SkillConditionConfig, {
    std::string Id;
    std::string ClassName;
    int AttackInterval, UseBulletPerFire, AccumlatorUseBullet, ClipCapacity, ReloadTime;
    std::string ReloadSound;
});

CONFIG_TABLE(SkillComboConfig, {
    std::string ID;
    std::vector<std::string> ComboNeedSkill;
    std::string ComboSkill;
    int ComboType;
    std::vector<int> ComboSkillParam;
    bool NeedInSequence, EraseRecord, CanBeCovered;
    std::string SpritePath, Name_TxLocalize, Introduce_TxLocalize;
});

CONFIG_TABLE(SkillAdditionConfig, {
    std::string ID;
    int TargetOverride;
    std::vector<int> DamageAddition;
    int CriticalChanceAddition, CriticalDamageMulAddition, AddBloodTargetOverride, AddBloodAddition,
        AddBloodBeatBackSpeedAddition, AddBloodBeHitSpecialTimeAddition, AddBloodBeHitCannotUseTimeAddition;
    std::vector<int> AddBloodAddBuffSkillType, AddBloodAddBuffSkillToHitProbability;
    std::vector<std::string> AddBloodAddBuffSkillToHit;
    int AddBloodEffectType;
    std::vector<std::string> AddBloodEffect;
    int BeatBackSpeedAddition, BeHitSpecialTimeAddition, BeHitCannotUseTimeAddition, HitCannotUseTimeAddition,
        HitCannotRotateTimeAddition, SpecialTimeAddition, DamageStateChangeTimeAddition,
        MoveParamTypeOverride;
    std::vector<int> MoveParamAddition, SpriteShakeAddition, SpriteFlyYOffsetAddition, ShakeCameraAddition,
        KillBeatBackSpeedAddition, KillSpriteFlyYOffsetAddition;
});

}  // namespace vobrk
