#pragma once
#include "game/config/Table.h"

namespace vobrk {

// How a bullet flies, whom it hits and what it does on the way. Its damage comes from the skill that fired
// it. Angles are in tenths of a degree.
CONFIG_TABLE(BulletConfig, {
    std::string BulletName;
    std::vector<int> MoveSpeed;  // speed, acceleration, time of acceleration, turning speed
    int LiveTime;                // 0: 3 s; -1: a chain that lasts as long as the button is held
    bool IsPenetrateStaticObj;
    int PenetrateNum;                      // how many hits it survives; -1: it doesn't hit by contact
    std::vector<int> MoveChangeDeltaTime;  // time from each change of course to the next
    std::vector<int> MoveParam;            // five for each change: its type and four parameters
    std::vector<int> MoveSpeedChange;      // four for each change, as in MoveSpeed
    std::vector<int> SpreadDegreeChange;   // at most this far off to either side
    std::vector<int> UseSkillDelayTime;
    KEY_OF(SkillConfig) std::vector<std::string> Skill;
    std::vector<int> UseSkillDeltaTime;
    std::vector<int> UseSkillTime;  // number of uses; none: no limit
    KEY_OF(SkillConfig) std::vector<std::string> OnDestroySkill, OnHitStaticObjSkill, OnHitPropertySkill;
    std::vector<int> Target;  // target kinds of an area, with BuffSkill
    KEY_OF(BuffSkillConfig) std::vector<std::string> BuffSkill;
    int IsFollowPlayer;  // an area follows 0 nobody, 1 the shooter, 2 its target
    bool IsDestroyWhenPlayerDead;
    std::vector<int> IsChangeTargetWhenTargetDead;  // speed, box width and height, interval of the new search
    std::string BulletSound;
});

// An object that fires a skill's bullets: in waves from its points, as stabs along lines, or at targets
// around the user.
CONFIG_TABLE(LauncherConfig, {
    std::string ID;
    uint8_t ArrayType;  // how its lists are written. 0: as they are; 1: a value and how often it repeats
    KEY_OF(PrefabInitConfig) std::string LauncherPath;
    std::vector<int> PositionOffset;  // x, y
    int PositionType;                 // 1: reads the places when the firing starts
    int AimFrequency;                 // 0: once; 1: before each wave or stab; otherwise never
    int AimWay;                       // 0: at the target; 1: along the movement
    int AimTargetType;                // how it turns. 0: never; 1: to the target; 2: left or right only
    bool IsAutoChangeRotateDirection;
    std::vector<int> RotateTime;    // steps of turning, each after the one before
    std::vector<int> RotateDegree;  // tenths of a degree
    int OffsetRadius;               // random offset of each bullet
    KEY_OF(PrefabInitConfig) std::string BulletPath;
    int DeltaLength, DeltaTime;
    int CreateNum;  // stabs in a line; -1: as many as fit in 20 units
    bool IsRotate;
    std::vector<int> StartLength;  // one for each wave: the distance at which its bullets appear
    std::vector<int> DelayTime;    // from each wave to the next
    int SpreadDegree;              // tenths of a degree
    int Radius;                    // in which it looks for targets
    int AttackNum;                 // how many targets it strikes, nearest first
});

}  // namespace vobrk
