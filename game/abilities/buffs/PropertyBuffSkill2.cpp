#include "engine/base/LvRandom.h"
#include "game/abilities/buffs/Pairs.h"
#include "game/abilities/skills/SkillBuffs.h"
#include "game/abilities/skills/TriggerSkillController.h"
#include "game/battle/buffs/BaseBuffSkill.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/core/Collections.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {

// More damage and the like by type. Also skills and buffs that start when its bearer hits, is hit, or uses a
// skill.
class PropertyBuffSkill2 : public BaseBuffSkill, public ITriggerBuffSkill {
public:
    void AddBuffSkill(const DamageParam& damageParam) override {
        const std::vector<int>& param = row->HitTriggerBuffSkillParam;
        if (!IsHitMeant(param, damageParam) || nextCanTriggerBuffSkillTime > LockvaneManager::Time()) return;
        const PropertyHolder* other = OtherOfHit(param, damageParam);
        BaseSkillController* others = other ? other->skillController : nullptr;

        auto at = [](const std::vector<int>& list, size_t i) {
            return Utils::TryGetValue(list, static_cast<int>(i));
        };
        int roll = LvRandom::RangeNormal(0, 1000);
        for (size_t i = 0; i < row->HitTriggerBuffSkill.size(); i++) {
            roll -= at(row->HitTriggerBuffSkillParam2, 2 * i);
            if (roll >= 0) continue;
            const bool isForBearer = at(row->HitTriggerBuffSkillParam2, 2 * i + 1) == 1;
            BaseSkillController* receiver = isForBearer ? holder->skillController : others;
            if (!receiver) return;
            nextCanTriggerBuffSkillTime = LockvaneManager::Time() + Utils::ToMilliFP(at(param, 1));
            receiver->AddBuffSkill(row->HitTriggerBuffSkill[i], holder->index,
                                   isForBearer && others ? other->index : 0);
            return;
        }
    }
    const std::vector<int>& UseBuffSkillAfterUseSkillProbaility() const override {
        return row->UseBuffSkillAfterUseSkillProbaility;
    }
    const std::vector<std::string>& UseBuffSkillAfterUseSkill() const override {
        return row->UseBuffSkillAfterUseSkill;
    }

private:
    void ChangeProperty() override {
        ChangeNumbers(1);
        if (row->CoolingTimeReducePercent != 0 && !coolingTime) {
            coolingTime =
                std::make_shared<CoolingTimeSkillBuff>(Utils::ToMilliFP(row->CoolingTimeReducePercent));
        }
        if (coolingTime && holder->skillController) holder->skillController->AddSkillBuff(coolingTime);

        using Trigger = TriggerSkillController::Trigger;
        if (auto* list = SkillListOf(row->HitTriggerSkillParam)) {
            if (!hitSkills) hitSkills = std::make_unique<TriggerSkillController>(*row, *holder, Trigger::Hit);
            list->push_back(hitSkills.get());
        }
        if (auto* list = BuffListOf(row->HitTriggerBuffSkillParam)) list->push_back(this);
        if (!row->UseSkillAfterUseSkillProbability.empty()) {
            if (!useSkills)
                useSkills = std::make_unique<TriggerSkillController>(*row, *holder, Trigger::UseSkill);
            holder->useSkillTriggerSkillList.push_back(useSkills.get());
        }
        if (!row->UseBuffSkillAfterUseSkillProbaility.empty())
            holder->useSkillTriggerBuffSkillList.push_back(this);
    }

    void DeleteProperty() override {
        ChangeNumbers(-1);
        if (coolingTime && holder->skillController) holder->skillController->RemoveSkillBuff(coolingTime);
        if (auto* list = SkillListOf(row->HitTriggerSkillParam)) std::erase(*list, hitSkills.get());
        if (auto* list = BuffListOf(row->HitTriggerBuffSkillParam)) std::erase(*list, this);
        std::erase(holder->useSkillTriggerSkillList, useSkills.get());
        std::erase(holder->useSkillTriggerBuffSkillList, this);
        Stop();
    }

    // The first number says when they are used: after hits, critical hits, being hit, kills.
    TrackableList<ITriggerSkill*>* SkillListOf(const std::vector<int>& param) {
        TrackableList<ITriggerSkill*>* const lists[] = {
            nullptr, &holder->attackTriggerSkill, &holder->criticalTriggerSkill, &holder->beHitTriggerSkill,
            &holder->killTriggerSkill};
        int occasion = Utils::TryGetValue(param, 0);
        return occasion >= 0 && occasion <= 4 ? lists[occasion] : nullptr;
    }
    TrackableList<ITriggerBuffSkill*>* BuffListOf(const std::vector<int>& param) {
        TrackableList<ITriggerBuffSkill*>* const lists[] = {
            nullptr, &holder->attackTriggerBuffSkill, &holder->criticalTriggerBuffSkill,
            &holder->beHitTriggerBuffSkill, &holder->killTriggerBuffSkill};
        int occasion = Utils::TryGetValue(param, 0);
        return occasion >= 0 && occasion <= 4 ? lists[occasion] : nullptr;
    }

    void ChangeNumbers(int sign) {
        const std::vector<int>& times = row->BuffAddTime;
        for (size_t i = 0; i + 2 < times.size(); i += 3) {
            holder->addTimeDic[times[i]][times[i + 1]] += sign * Utils::ToMilliFP(times[i + 2]);
        }
        const std::vector<int>& reduced = row->AddReduceDamagePercentByDamageType;
        for (size_t i = 0; i + 1 < reduced.size(); i += 2) {
            holder->reduceDamagePercentDic[reduced[i]] += sign * Utils::ToMilliFP(reduced[i + 1]);
        }
        AddPairs(row->AddDamageByDamageType, holder->addDamageByDamageTypeDic, sign);
        AddPairs(row->AddDamageByBuffType, holder->addDamageByBuffTypeDic, sign);
        holder->ChangeAddBulletSpeed(sign * row->AddBulletSpeed);
        holder->ChangeAddCriticalDamge(sign * row->AddCriticalDamage);
        holder->ChangeAddCriticalDamgeMul(sign * row->AddCriticalDamageMul);
        AddPairs(row->AddCriticalChanceByDamageType, holder->addCriticalChanceByDamageType, sign);
        AddPairs(row->AddCriticalChanceByBuffType, holder->addCriticalChanceByBuffType, sign);
        AddPairs(row->AddCriticalDamageByDamageType, holder->addCriticalDamageByDamageType, sign);
        AddPairs(row->AddCriticalDamageByBuffType, holder->addCriticalDamageByBuffType, sign);
        AddPairs(row->AddCriticalDamageMulByDamageType, holder->addCriticalDamageMulByDamageType, sign);
        AddPairs(row->AddCriticalDamageMulByBuffType, holder->addCriticalDamageMulByBuffType, sign);
        if (!row->AddCriticalChanceByDamageType.empty())
            holder->RefreshSatisfied(CheckType::WeaponCriticalChance);
        if (!row->AddCriticalDamageMulByDamageType.empty())
            holder->RefreshSatisfied(CheckType::WeaponCriticalDamgeMul);
        holder->ChangeAddShieldRecoverTime(sign * Utils::ToMilliFP(row->AddShieldRecoverTime));
    }

    void Stop() override {
        if (hitSkills) hitSkills->Stop();
        if (useSkills) useSkills->Stop();
    }
    void OnCharacterDead() override {
        BaseBuffSkill::OnCharacterDead();
        Stop();
    }

    FP nextCanTriggerBuffSkillTime;
    std::shared_ptr<BaseSkillBuff> coolingTime;
    std::unique_ptr<TriggerSkillController> hitSkills, useSkills;
};
const Kinds<BaseBuffSkill>::Of<PropertyBuffSkill2> registered;

}  // namespace

}  // namespace vobrk
