#pragma once
#include <vector>

#include "engine/base/FP.h"
#include "engine/base/OrderedMap.h"
#include "game/battle/skills/BaseSkillBuff.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

// Adds this many attacks per second. The second number is a limit; 0: there is none.
class AttackIntervalSkillBuff : public BaseSkillBuff {
public:
    explicit AttackIntervalSkillBuff(FP addAttackSpeed, FP limitAttackSpeed = 0)
        : addAttackSpeed(addAttackSpeed), limitAttackSpeed(limitAttackSpeed) {}
    void Add(SkillContainer& container) override;  // throws for a container without an interval
    void Remove(SkillContainer& container) override;

private:
    void Change(SkillContainer& container, FP addAttackSpeed, FP limitAttackDeltaTime) const;
    FP addAttackSpeed, limitAttackSpeed;
};

// Shortens the cooling time, by this share of the configured time.
class CoolingTimeSkillBuff : public BaseSkillBuff {
public:
    explicit CoolingTimeSkillBuff(FP coolTimePercent) : coolTimePercent(coolTimePercent) {}
    void Add(SkillContainer& container) override { Change(container, -coolTimePercent); }
    void Remove(SkillContainer& container) override { Change(container, coolTimePercent); }

private:
    static void Change(SkillContainer& container, FP percent);
    FP coolTimePercent;
};

// Adds this many charges per second.
class AddAccumlateSpeedSkillBuff : public BaseSkillBuff {
public:
    explicit AddAccumlateSpeedSkillBuff(FP addAccumlateSpeed) : addAccumlateSpeed(addAccumlateSpeed) {}
    void Add(SkillContainer& container) override { Change(container, addAccumlateSpeed); }
    void Remove(SkillContainer& container) override { Change(container, -addAccumlateSpeed); }

private:
    static void Change(SkillContainer& container, FP speed);
    FP addAccumlateSpeed;
};

// Makes the magazine larger or smaller. At least one shot always fits in.
class AddBulletNumSkillBuff : public BaseSkillBuff {
public:
    explicit AddBulletNumSkillBuff(int addBulletNum) : addBulletNum(addBulletNum) {}
    void Add(SkillContainer& container) override;
    void Remove(SkillContainer& container) override;

private:
    int addBulletNum;
    bool IsReuceOne = false;  // it would have been less than one
};

// Reloads in less time.
class ReloadSkillBuff : public BaseSkillBuff {
public:
    explicit ReloadSkillBuff(int reloadPercent) : reloadPercent(reloadPercent) {}
    void Add(SkillContainer& container) override { Change(container, reloadPercent); }
    void Remove(SkillContainer& container) override { Change(container, -reloadPercent); }

private:
    static void Change(SkillContainer& container, int percent);
    int reloadPercent;
};

// Gets faster after certain numbers of attacks in a row.
class AddWeaponSpeedAtTickSkillBuff : public BaseSkillBuff {
public:
    // After each number of attacks in the first list, adds the number in the second one: thousandths of an
    // attack per second.
    AddWeaponSpeedAtTickSkillBuff(const std::vector<int>& tickList, const std::vector<int>& addSpeedList);
    void Add(SkillContainer& container) override;
    void Remove(SkillContainer& container) override;

private:
    void OnUse();
    void EndRow();

    OrderedMap<int, std::shared_ptr<BaseSkillBuff>> skillBuffDic;
    Ref<SkillContainer> skillContainer;  // may end together with its weapon
    int curAttackTick = 0;
    OwnTimer checkAttackTimer;
};

}  // namespace vobrk
