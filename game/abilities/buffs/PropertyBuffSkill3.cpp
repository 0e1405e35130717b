#include "engine/base/LvRandom.h"
#include "game/abilities/buffs/Pairs.h"
#include "game/abilities/skills/SkillBuffs.h"
#include "game/battle/Looks.h"
#include "game/battle/buffs/BaseBuffSkill.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Properties.h"
#include "game/core/Collections.h"
#include "game/core/Conversions.h"

namespace vobrk {

namespace {

bool Contains(const std::vector<int>& list, size_t from, int value) {
    return std::find(list.begin() + static_cast<ptrdiff_t>(std::min(from, list.size())), list.end(), value) !=
           list.end();
}

// Size, multipliers and immunities, and what happens when its bearer hits, summons or dies.
class PropertyBuffSkill3 : public BaseBuffSkill,
                           public IAddBulletNum,
                           public IAddSummonTime,
                           public IDeadSkill {
public:
    void AddBulletNum(const DamageParam& damageParam) override {
        BulletNumSkillCondition* magazine = holder->bulletNumSkillCondition;
        const std::vector<int>& param =
            row->AttackAddBulletNum;  // chance, 1 for a share, amount, types of damage
        if (holder->isDead() || !magazine || param.size() < 3) return;
        auto isMeant = [&](int type) { return Contains(param, 3, type); };
        if (param.size() > 3 && std::ranges::none_of(damageParam.damageType, isMeant)) return;
        if (param[0] != 1000 && LvRandom::RangeNormal(0, 1000) >= param[0]) return;

        int added = param[2];
        if (param[1] == 1) {
            const FP share = Utils::ToMilliFP(param[2]) * magazine->clipCapacity;
            added = share == 0 ? 1 : FP::RoundTraditional(share).AsInt();
        }
        magazine->curCilp = std::min(magazine->curCilp + added, magazine->clipCapacity);
        if (magazine->curCilp <= 0) magazine->Reload();
        for (const std::string& effect : row->AttackAddBulletNumEffect) {
            Effects::Show(effect, holder->pos(), &holder->holderCloneData);
        }
    }

    void AddSummonTime(PropertyHolder& summon) override {
        // The summon hasn't started yet, so its own row isn't set.
        const PropertyConfig::Row* kind = PropertyConfig::Instance->TryGet(summon.propertyConfig());
        const std::vector<int>& param = row->AddSummonTime;  // time, types of summons
        if (!kind || kind->LiveTime == 0 || (param.size() > 1 && !Contains(param, 1, kind->SummonType)))
            return;
        summon.addLiveTime += Utils::ToMilliFP(param[0]);
    }

    const std::vector<std::string>& GetDeadSkill() override {
        static const std::vector<std::string> none;
        if (LockvaneManager::Time() < nextUseDeadSkillTime) return none;
        const FP pause = Utils::ToMilliFP(row->DeadUseSkillDeltaTime);
        nextUseDeadSkillTime = LockvaneManager::Time() + pause;
        SetEffectIsActive(false);  // until it can act again
        showEffectsTimer.Set([this] { SetEffectIsActive(true); }, pause);
        return row->DeadUseSkill;
    }

private:
    void ChangeProperty() override {
        Change(1);
        if (!row->AttackAddBulletNum.empty()) holder->addBulletNumList.push_back(this);
        if (!row->AddSummonTime.empty()) holder->addSummonTimeList.push_back(this);
        if (!row->DeadUseSkill.empty()) holder->useDeadSkillList.push_back(this);
        if (!row->AvoidBuffType.empty() && holder->skillController->buffSkillContainer) {
            holder->skillController->buffSkillContainer->RefreshAvoid();
        }
        if (row->AddAccumlateSpeed == 0 || !holder->equipmentManager) return;
        if (!chargeSpeed)
            chargeSpeed =
                std::make_shared<AddAccumlateSpeedSkillBuff>(Utils::ToMilliFP(row->AddAccumlateSpeed));
        holder->equipmentManager->AddSkillBuff(chargeSpeed);
    }

    void DeleteProperty() override {
        Change(-1);
        std::erase(holder->addBulletNumList, this);
        std::erase(holder->addSummonTimeList, this);
        std::erase(holder->useDeadSkillList, this);
        if (chargeSpeed && holder->equipmentManager) holder->equipmentManager->RemoveSkillBuff(chargeSpeed);
    }

    void Change(int sign) {
        if (row->AddBulletScaleMul != 0 || row->AddScaleMul != 0) {
            holder->ChangeAddBulletScaleMul(sign * Utils::ToMilliFP(row->AddBulletScaleMul));
            holder->ChangeAddScaleMul(sign * Utils::ToMilliFP(row->AddScaleMul));
            holder->RefreshScale(true);
        }
        CountTypes(row->AvoidBuffType, holder->avoidBuffTypeDic, sign);
        if (row->SpecialBllodType == 1 && holder->health) {
            holder->health->specialBloodTypeNum += sign;
            holder->health->ChangeHPMax(0);
            holder->health->ChangeShieldMax(0);
        }
        holder->addDamgeMul += sign * row->AddDamageMul;
        AddPairs(row->AddDamageMulByDamageType, holder->addDamageMulDamageTypeDic, sign);
        AddPairs(row->AddDamageMulByBuffType, holder->addDamageMulBuffTypeDic, sign);
        AddPairs(row->AddFinalDamageMulByDamageType, holder->addFinalDamageMulByDamageTypeDic, sign);
    }

    std::shared_ptr<BaseSkillBuff> chargeSpeed;
    FP nextUseDeadSkillTime;
    OwnTimer showEffectsTimer;
};
const Kinds<BaseBuffSkill>::Of<PropertyBuffSkill3> registered;

}  // namespace

}  // namespace vobrk
