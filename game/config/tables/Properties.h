#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(PropertyConfig, {
    std::string ID;
    int Attack, Strength, DodgeProbability, Shield, ShieldRecover, BaseMoveSpeed, DecayTime, BeHurtDecayTime,
        MinTriggerRebound, ReboundParam;
    std::string BaseWeapon;
    std::vector<std::string> ExtraWeapon;
    std::string BaseSkillHolder;
    std::vector<std::string> GoldFall, TreasureFall, FallDirectly, TalentCard, BaseCard;
    int CardCapacity;
    std::vector<std::string> FollowEffect;
    int ExtraWeaponNum, BaseOperationState, BaseUseEquipmentState, AutoUseSkillOnBornSurelyNum;
    std::vector<int> AutoUseSkillOnBornProbability;
    std::vector<std::string> AutoUseSkillOnBorn;
    int AutoUseSkillOnDeadSurelyNum;
    std::vector<int> AutoUseSkillOnDeadProbability;
    std::vector<std::string> AutoUseSkillOnDead;
    int CharacterType, HolderType;
    std::vector<int> CharacterBuffType;
    std::string BossBloodSpritePath;
    int SummonType, SavePlayerTime, LiveTime, CorpsePersistTime;
    std::string BeHitSound, DeadSound;
    std::vector<std::string> DestroyEffect;
    std::string Name_TxLocalize;
    int moneyType, UnlockNeedDiamond;
    std::vector<std::string> HeadIcon;
    std::string MiniMapItemSpritePath;
    int MiniMapShowType;
    std::string BossVSSpritePath;
    bool ShowBlood;
    int KillCharacterscore;
});

CONFIG_TABLE(PropertyAdditionConfig, {
    std::string ID;
    int AttackAdd, StrengthAdd, ShieldAdd, DodgeProbabilityAdd, BaseMoveSpeedAdd;
    std::vector<int> TalentCardOperation;
    std::vector<std::string> TalentCard;
    std::vector<int> BaseCardOperation;
    std::vector<std::string> BaseCard;
    bool IsSkillHolderOverride;
    std::string SkillHolderOverride;
    std::vector<int> SkillHolderSkillHookOperation;
    std::vector<std::string> SkillHolderSkillHook;
    std::vector<int> SkillHolderSkillConditionalHookOperation;
    std::vector<std::string> SkillHolderSkillConditionalHook;
    std::vector<int> SkillHolderAccumlateSkillHookOperation;
    std::vector<std::string> SkillHolderAccumlateSkillHook;
    bool IsBaseWeaponOverride;
    std::string BaseWeaponOverride;
    bool IsOverrideAutoUseSkillOnBorn;
    std::vector<std::string> AutoUseSkillOnBornOverride;
});

CONFIG_TABLE(SatisfiedConfig, {
    std::string ID;
    std::vector<int> CompareType, ItemType, Num, OrLength;
    int EveryItemType, EveryNum;
    std::vector<std::string> SaticfieldBuffSkill, AddBuffSkill, DeleteBuffSkill;
    int NumLimit, Extra;
});

CONFIG_TABLE(ReviveConfig, {
    int ID;
    std::vector<int> Diamond;
});

}  // namespace vobrk
