#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(BulletConfig, {
    std::string BulletName;
    std::vector<int> MoveSpeed;
    int LiveTime;
    bool IsPenetrateStaticObj;
    int PenetrateNum;
    std::vector<int> MoveChangeDeltaTime, MoveParam, MoveSpeedChange, SpreadDegreeChange, UseSkillDelayTime;
    std::vector<std::string> Skill;
    std::vector<int> UseSkillDeltaTime, UseSkillTime;
    std::vector<std::string> OnDestroySkill, OnHitStaticObjSkill, OnHitPropertySkill;
    std::vector<int> Target;
    std::vector<std::string> BuffSkill;
    int IsFollowPlayer;
    bool IsDestroyWhenPlayerDead;
    std::vector<int> IsChangeTargetWhenTargetDead;
    std::string BulletSound;
});

CONFIG_TABLE(LauncherConfig, {
    std::string ID;
    uint8_t ArrayType;
    std::string LauncherPath;
    std::vector<int> PositionOffset;
    int PositionType, AimFrequency, AimWay, AimTargetType;
    bool IsAutoChangeRotateDirection;
    std::vector<int> RotateTime, RotateDegree;
    int OffsetRadius;
    std::string BulletPath;
    int DeltaLength, DeltaTime, CreateNum;
    bool IsRotate;
    std::vector<int> StartLength, DelayTime;
    int SpreadDegree, Radius, AttackNum;
});

}  // namespace vobrk
