#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(BuffSkillConfig, {
    std::string Id;
    std::string ClassName;
    int Duration;
    std::vector<int> BuffType;
    int RefreshDurationType;
    std::vector<std::string> Effect, EffectPrefab;
    int Interval;
    std::vector<int> Damage, DamageType;
    int CriticalChance, CriticalDamageMul;
    std::vector<int> SpriteShake, SpriteFlyYOffset, ShakeCamera;
    int Target, AddBloodTarget;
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
    int CollisionType;
    std::vector<int> AttackSize;
    int Radius;
    std::string CollisionTransformName;
    bool IsContinousCollide;
    std::vector<std::string> HitSounds, HitEffect;
    int KillBeatBackSpeed;
    std::vector<int> KillSpriteFlyYOffset;
    int HitSameHolderDeltaTime, AddSpeed, AddDamage, AddHpMax, AddShieldMax, AddAttackSpped, LimitAttackSpeed,
        AddGoldFallProbability, AddTreasureFallProbability, AddCriticalChance, ReduceReloadTimePercent,
        AddBulletNum, AddExtraWeapon;
    std::vector<int> AddWeaponSpeedTick, AddWeaponSpeedWhenAtTick, AvoidDamageType;
    int EnterOperationState, EnterCannotUseWeaponState, EnterDamageState, AddDodgeProbability,
        AddReduceDamagePercent, AddReduceHealingPercent;
    std::vector<int> BuffAddTime, AddReduceDamagePercentByDamageType, AddDamageByDamageType,
        AddDamageByBuffType;
    int CoolingTimeReducePercent, AddBulletSpeed;
    std::vector<int> AddCriticalChanceByDamageType, AddCriticalChanceByBuffType;
    int AddCriticalDamage, AddCriticalDamageMul;
    std::vector<int> AddCriticalDamageByDamageType, AddCriticalDamageByBuffType,
        AddCriticalDamageMulByDamageType, AddCriticalDamageMulByBuffType, HitTriggerSkillParam,
        HitTriggerSkillParam2;
    std::vector<std::string> HitTriggerSkill;
    std::vector<int> HitTriggerBuffSkillParam, HitTriggerBuffSkillParam2;
    std::vector<std::string> HitTriggerBuffSkill;
    std::vector<int> UseSkillAfterUseSkillProbability;
    std::vector<std::string> UseSkillAfterUseSkill;
    std::vector<int> UseBuffSkillAfterUseSkillProbaility;
    std::vector<std::string> UseBuffSkillAfterUseSkill;
    int AddShieldRecoverTime, AddBulletScaleMul, AddScaleMul;
    std::vector<int> AttackAddBulletNum;
    std::vector<std::string> AttackAddBulletNumEffect;
    std::vector<int> AddSummonTime, AvoidBuffType;
    int SpecialBllodType, AddDamageMul;
    std::vector<int> AddDamageMulByDamageType, AddDamageMulByBuffType, AddFinalDamageMulByDamageType;
    int AddAccumlateSpeed;
    std::vector<std::string> DeadUseSkill;
    int DeadUseSkillDeltaTime, ShieldMaxNumAddDamageMul;
    std::vector<int> ReloadAddBuffProbability;
    std::vector<std::string> ReloadAddBuff;
    std::vector<int> ReloadUseSkillProbaility;
    std::vector<std::string> ReloadUseSkill;
    int BloodMaxNumAddDamageMul;
    std::vector<int> AddProbabilityItemTypeForFallDirectly;
    std::vector<std::string> AddProbabilityConfigForFallDirectly;
    std::vector<int> AddItemTypeProbabilityForFallDirectly, AddNumItemTypeForFallDirectly;
    std::vector<std::string> AddNumConfigForFallDirectly;
    std::vector<int> AddItemTypeNumForFallDirectly;
    int AddPickUpCardMaxNum;
    std::vector<std::string> SatisfiedConfig, CheapConfig, OldBuffSkill, NewBuffSkill;
    std::string OldSkill, NewSkill;
    std::vector<int> SummonType;
    int SummonSurelyNum;
    std::vector<int> SummonProbability;
    std::vector<std::string> SummonBuffSkill;
    std::string TransformPath;
    int TransformType;
    std::vector<std::string> TransformEffect;
    std::vector<int> AutoUseSkillParam, AutoUseSkillParam2;
    std::vector<std::string> AutoUseSkill;
    int CheckHolder;
    std::vector<int> NeedBuffTypeAndNum;
    int SurelyNum;
    std::vector<int> TriggerNewProbability, TriggerNewType, TriggerNewPos;
    std::vector<std::string> TriggerNewConfig;
    std::vector<int> TriggerNewDeltaTime, ReducedFOVParam, RefreshBuffTypeDuration;
    std::vector<std::string> ClearBuffSkill;
    std::vector<int> ClearBuffSkillNum, TriggerByWeaponDamageType, TriggerBySkillHolderType,
        CharacterBuffType, PreBuffType;
    bool IsDeadRemove;
    int DelayTriggerTime;
    std::vector<std::string> BuffCanAddTotalNum, ExtraBuffSkill, UIStateSprite;
    std::string AddSound, UISingleSprite, UISingleAnimator, UISpecialSprite, UISpecial_TxLocalize;
});

}  // namespace vobrk
