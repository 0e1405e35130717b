#include "game/abilities/skills/SkillBuffs.h"

#include <algorithm>

#include "game/battle/rules/PropertyLimitManager.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/core/Conversions.h"

namespace vobrk {

namespace {

// Attack speeds are added, not intervals.
FP AddRate(FP interval, FP rate) { return FP::One / (FP::One / interval + rate); }

}  // namespace

void AttackIntervalSkillBuff::Add(SkillContainer& container) {
    if (!container.attackIntervalSkillCondition) {
        throw std::runtime_error(
            Text("SkillContainer {0} 没有AttackIntervalSkillCondition", container.row.Id));
    }
    Change(container, addAttackSpeed, limitAttackSpeed > 0 ? FP::One / limitAttackSpeed : FP());
}

void AttackIntervalSkillBuff::Remove(SkillContainer& container) {
    if (container.attackIntervalSkillCondition) Change(container, -addAttackSpeed, 0);
}

void AttackIntervalSkillBuff::Change(SkillContainer& container, FP addAttackSpeed,
                                     FP limitAttackDeltaTime) const {
    AttackIntervalSkillCondition& condition = *container.attackIntervalSkillCondition;
    const FP before = condition.attackDeltaTime();
    if (container.row.Id == "Demon_Gluttony") {
        // With this skill the speed may fall below zero for a while.
        FP& running = condition.tempAttackDeltaTime;
        const FP rate = FP::One / (running == 0 ? before : running) + addAttackSpeed;
        running = FP::One / rate;
        if (rate >= 0) condition.SetAttackDeltaTime(running);
    } else if (addAttackSpeed != 0) {
        condition.SetAttackDeltaTime(AddRate(before, addAttackSpeed));
    }
    if (limitAttackSpeed > 0) condition.SetBuffLimitAttackDeltaTime(limitAttackDeltaTime);

    const FP interval = condition.limitAttackDeltaTime;
    const FP wait = condition.nextCanTime - LockvaneManager::Time();
    if (wait > 0)
        condition.nextCanTime = LockvaneManager::Time() + FP::Min(wait, interval) * (interval / before);
    for (auto* skills : {&container.skills, &container.accumlateSkills}) {
        for (auto& skill : *skills) skill->ChangeAttackInterval(interval);
    }
}

void CoolingTimeSkillBuff::Change(SkillContainer& container, FP percent) {
    AttackIntervalSkillCondition* condition = container.attackIntervalSkillCondition;
    if (!condition) return;
    const FP before = condition->attackDeltaTime();
    const FP config = condition->configAttackDeltaTime;
    condition->coolingTimeAttackDeltaTime += config * percent;
    condition->SetAttackDeltaTime(FP::Max(config * PropertyLimitManager::CoolingTimeReducePercentLimit,
                                          condition->coolingTimeAttackDeltaTime));
    const FP wait = condition->nextCanTime - LockvaneManager::Time();
    if (wait > 0)
        condition->nextCanTime = LockvaneManager::Time() + wait * (condition->attackDeltaTime() / before);
}

void AddAccumlateSpeedSkillBuff::Change(SkillContainer& container, FP speed) {
    if (container.accumlateTime <= 0) return;
    container.accumlateTime = AddRate(container.accumlateTime, speed);
    container.CalculateAccumlateWarningBeginDeltaTime();
}

void AddBulletNumSkillBuff::Add(SkillContainer& container) {
    BulletNumSkillCondition* magazine = container.bulletNumSkillCondition;
    if (!magazine) return;
    const int before = magazine->curCilp;
    magazine->clipCapacity += addBulletNum;
    if (magazine->clipCapacity < 1) {
        magazine->clipCapacity = 1;
        IsReuceOne = true;
    }
    magazine->curCilp = std::min(magazine->clipCapacity, before + addBulletNum);
    if (before < 0 && magazine->curCilp >= 1) magazine->StopReload();
}

void AddBulletNumSkillBuff::Remove(SkillContainer& container) {
    BulletNumSkillCondition* magazine = container.bulletNumSkillCondition;
    if (!magazine) return;
    const int removed = addBulletNum + std::exchange(IsReuceOne, false);
    magazine->clipCapacity -= removed;
    magazine->curCilp -= removed;
    if (removed == addBulletNum) return;
    const int configured = magazine->row->ClipCapacity;
    if (configured < magazine->clipCapacity) magazine->clipCapacity = magazine->curCilp = configured;
}

void ReloadSkillBuff::Change(SkillContainer& container, int percent) {
    BulletNumSkillCondition* magazine = container.bulletNumSkillCondition;
    if (magazine) magazine->SetReloadTimeReducePercent(magazine->reloadTimeReducePercent() + percent);
}

AddWeaponSpeedAtTickSkillBuff::AddWeaponSpeedAtTickSkillBuff(const std::vector<int>& tickList,
                                                             const std::vector<int>& addSpeedList) {
    for (size_t i = 0; i < std::min(tickList.size(), addSpeedList.size()); i++) {
        skillBuffDic[tickList[i]] =
            std::make_shared<AttackIntervalSkillBuff>(Utils::ToMilliFP(addSpeedList[i]));
    }
}

void AddWeaponSpeedAtTickSkillBuff::Add(SkillContainer& container) {
    skillContainer = &container;
    curAttackTick = 0;
    AttackIntervalSkillCondition* condition = container.attackIntervalSkillCondition;
    if (condition) condition->onUse.Add(On(this, &AddWeaponSpeedAtTickSkillBuff::OnUse));
}

void AddWeaponSpeedAtTickSkillBuff::OnUse() {
    curAttackTick++;
    if (auto buff = skillBuffDic.find(curAttackTick); buff != skillBuffDic.end()) {
        skillContainer->AddSkillBuff(buff->second);
    }
    const FP interval = skillContainer->attackIntervalSkillCondition->limitAttackDeltaTime;
    checkAttackTimer.Set([this] { EndRow(); }, interval + LockvaneManager::DeltaTime());
}

void AddWeaponSpeedAtTickSkillBuff::EndRow() {
    for (auto& [tick, buff] : skillBuffDic) {
        if (tick <= curAttackTick && skillContainer) skillContainer->RemoveSkillBuff(buff);
    }
    curAttackTick = 0;
}

void AddWeaponSpeedAtTickSkillBuff::Remove(SkillContainer& container) {
    EndRow();
    checkAttackTimer.Remove();
    AttackIntervalSkillCondition* condition = container.attackIntervalSkillCondition;
    if (condition) condition->onUse.Remove(On(this, &AddWeaponSpeedAtTickSkillBuff::OnUse));
}

}  // namespace vobrk
