#include "engine/base/Raised.h"
#include "game/abilities/skills/TriggerSkillController.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/core/Collections.h"
#include "game/core/Conversions.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

namespace {

// Waits until somebody has enough buffs of some types, such as marks. Then it ends that many of them, and
// uses its own skills and buffs.
class CheckBuffTypeNumBuffSkill : public BaseBuffSkill, public ICheckBuffTypeNum {
    void Init(PropertyHolder& holder, const BuffSkillConfigRow& row, int addHolderIndex,
              int targetHolderIndex, int index) override {
        skillController = std::make_unique<TriggerSkillAndBuffSkillController>(holder, row);
        deltaTime = Utils::ToMilliFP(Utils::TryGetValue(row.TriggerNewDeltaTime, 0));
        delayTime = Utils::ToMilliFP(Utils::TryGetValue(row.TriggerNewDeltaTime, 1));
        BaseBuffSkill::Init(holder, row, addHolderIndex, targetHolderIndex, index);
    }

    TrackableList<ICheckBuffTypeNum*>& List() const {
        return row->CheckHolder != 0 ? holder->checkSelfBuffTypeNumList : holder->checkTargetBuffTypeNumList;
    }
    void ChangeProperty() override {
        List().push_back(this);
        if (row->CheckHolder == 0) return;
        const PropertyHolder* target = holder->GetTarget();
        Check(*holder, target ? target->index : 0);
    }
    void DeleteProperty() override { std::erase(List(), this); }

    // The pause begins even if there are too few.
    void Check(PropertyHolder& checked, int targetHolderIndex) override {
        const FP now = LockvaneManager::Time();
        if (now < nextCanTime) return;
        nextCanTime = now + deltaTime + delayTime;
        if (delayTime == 0) return Check1(checked, targetHolderIndex);
        if (delayTimer.IsSet()) return;
        delayTimer.Set(
            [this, checked = LifeRef(&checked), targetHolderIndex] {
                if (checked) Check1(*checked.Get(), targetHolderIndex);
            },
            delayTime);
    }

    void Check1(PropertyHolder& checked, int targetHolderIndex) {
        if (isChecking || holder->isDead() || !checked.skillController ||
            !checked.skillController->isHaveBuffSkill)
            return;
        OrderedMap<int, int> needed;
        for (size_t i = 0; i + 1 < row->NeedBuffTypeAndNum.size(); i += 2) {
            const int type = row->NeedBuffTypeAndNum[i], count = row->NeedBuffTypeAndNum[i + 1];
            if (checked.GetBuffSkillTypeNum(type) < count) return;
            if (count > 0) needed[type] = count;
        }
        const Raised checking(isChecking);  // the following calls may add and end buffs
        UseUp(checked, std::move(needed));
        skillController->Use(targetHolderIndex);
    }

    // Ends the oldest buffs first. Buffs that end together with them are counted, too.
    static void UseUp(PropertyHolder& checked, OrderedMap<int, int> needed) {
        if (!checked.skillController->buffSkillContainer) return;
        for (auto& data : std::vector(checked.skillController->buffSkillContainer->buffSkillDataList)) {
            if (needed.empty()) return;
            if (data->index == -1) continue;
            OrderedMap<int, int> before;
            for (int type : data->skill->row->BuffType) {
                if (needed.contains(type)) before[type] = checked.GetBuffSkillTypeNum(type);
            }
            if (before.empty()) continue;
            checked.skillController->DeleteBuffSkill(data->index);
            for (auto& [type, count] : before) {
                if ((needed[type] -= count - checked.GetBuffSkillTypeNum(type)) < 1) needed.erase(type);
            }
        }
    }

    void Stop() override { skillController->Stop(); }
    void OnCharacterDead() override {
        BaseBuffSkill::OnCharacterDead();
        Stop();
        delayTimer.Remove();
    }
    void Destroy() override {
        BaseBuffSkill::Destroy();
        delayTimer.Remove();
    }

    std::unique_ptr<TriggerSkillAndBuffSkillController> skillController;
    FP deltaTime, delayTime;
    FP nextCanTime;
    OwnTimer delayTimer;
    bool isChecking = false;
};
const Kinds<BaseBuffSkill>::Of<CheckBuffTypeNumBuffSkill> registered;

}  // namespace

}  // namespace vobrk
