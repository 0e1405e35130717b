#include "engine/base/LvRandom.h"
#include "game/abilities/buffs/SatisfiedManager.h"
#include "game/battle/buffs/BaseBuffSkill.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/RunShops.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/core/Probability.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"

namespace vobrk {

namespace {

// Changes the rules for its bearer: buffs under conditions, prices, drops, reloading, and buffs that replace
// others.
class PropertyBuffSkill4 : public BaseBuffSkill,
                           public ISatisfied,
                           public ICheapReduce,
                           public IReloadEffect {
public:
    void RefreshSatisfied(CheckType checkType) override {
        for (auto& manager : satisfiedManagerList) {
            manager->RefreshSatisfied(checkType);
            if (checkType == CheckType::CardPackageNum && SceneName::IsIDB()) {
                manager->RefreshSatisfied(CheckType::CardEquipNum);
            }
        }
    }

    void AddBuffAfterReload() override {
        if (holder->isDead() || row->ReloadAddBuffProbability.empty()) return;
        const int picked = Utils::CalculateProbability(row->ReloadAddBuffProbability, 100);
        const int roll = LvRandom::RangeNormal(0, 1001);
        if (roll >= Utils::TryGetValue(row->ReloadAddBuffProbability, picked)) return;
        holder->skillController->AddBuffSkill(Utils::TryGetValue(row->ReloadAddBuff, picked), holder->index,
                                              0);
    }

    void UseSkillAfterReload() override {
        if (holder->isDead() || row->ReloadUseSkillProbaility.empty()) return;
        const int roll = LvRandom::RangeNormal(0, 1000);
        for (size_t i = 0; i < row->ReloadUseSkill.size(); i++) {
            if (Utils::TryGetValue(row->ReloadUseSkillProbaility, static_cast<int>(i)) <= roll) continue;
            Utils::HolderUseSkillOnce(*holder, row->ReloadUseSkill[i], false);
        }
    }

private:
    void ChangeProperty() override {
        Change(1);
        if (!row->SatisfiedConfig.empty()) {
            if (satisfiedManagerList.empty()) {
                for (const std::string& id : row->SatisfiedConfig) {
                    satisfiedManagerList.push_back(std::make_unique<SatisfiedManager>(
                        *SatisfiedConfig::Instance->Get(id), *holder, *this));
                }
            }
            holder->satisfiedList.push_back(this);
            RefreshSatisfied(CheckType::All);
        }
        if (!row->CheapConfig.empty()) {
            if (cheap0ConfigList.empty() && cheap1ConfigList.empty()) {
                for (const std::string& id : row->CheapConfig) {
                    const CheapConfig::Row* cheap = CheapConfig::Instance->Get(id);
                    (cheap->ReduceType == 0 ? cheap0ConfigList : cheap1ConfigList).push_back(cheap);
                }
            }
            if (!cheap0ConfigList.empty()) holder->cheapReduce0List.push_back(this);
            if (!cheap1ConfigList.empty()) holder->cheapReduce1List.push_back(this);
            TellShops();
        }
        if (!row->ReloadAddBuffProbability.empty()) holder->ReloadTriggerBuffSkillList.push_back(this);
        if (!row->ReloadUseSkillProbaility.empty()) holder->ReloadTriggerUseSkillList.push_back(this);
        if (row->OldBuffSkill.empty()) return;
        if (row->NewBuffSkill.size() < row->OldBuffSkill.size()) {
            Log::Error("BuffSkillConfig {0}: an OldBuffSkill without its NewBuffSkill", row->Id);
        }
        for (size_t i = 0; i < Replacements(); i++) {
            holder->replaceBuffSkillDic[row->OldBuffSkill[i]].push_back(row->NewBuffSkill[i]);
        }
        holder->skillController->CheckAndChangeSkillHolder(*row, true);
        holder->skillController->RefreshBuffSkillReplace();
    }

    void DeleteProperty() override {
        Change(-1);
        for (auto& manager : satisfiedManagerList) manager->Delete();
        std::erase(holder->satisfiedList, this);
        std::erase(holder->cheapReduce0List, this);
        std::erase(holder->cheapReduce1List, this);
        if (!row->CheapConfig.empty()) TellShops();
        std::erase(holder->ReloadTriggerBuffSkillList, this);
        std::erase(holder->ReloadTriggerUseSkillList, this);
        if (row->OldBuffSkill.empty()) return;
        for (size_t i = 0; i < Replacements(); i++) {
            auto& replacements = holder->replaceBuffSkillDic[row->OldBuffSkill[i]];
            auto own = std::ranges::find(replacements, row->NewBuffSkill[i]);
            if (own != replacements.end()) replacements.erase(own);
            if (replacements.empty()) holder->replaceBuffSkillDic.erase(row->OldBuffSkill[i]);
        }
        holder->skillController->RefreshBuffSkillReplace();
    }

    size_t Replacements() const { return std::min(row->OldBuffSkill.size(), row->NewBuffSkill.size()); }

    void Change(int sign) {
        holder->shieldMaxAddDamageMul += sign * row->ShieldMaxNumAddDamageMul;
        holder->bloodMaxAddDamgeMul += sign * row->BloodMaxNumAddDamageMul;
        ChangeDrops(holder->addProbabilityForFallDirectlyDic, row->AddProbabilityItemTypeForFallDirectly,
                    row->AddProbabilityConfigForFallDirectly, row->AddItemTypeProbabilityForFallDirectly,
                    sign);
        ChangeDrops(holder->addNumForFallDirectlyDic, row->AddNumItemTypeForFallDirectly,
                    row->AddNumConfigForFallDirectly, row->AddItemTypeNumForFallDirectly, sign);
        if (row->AddPickUpCardMaxNum != 0) holder->ChangeAddPickUpCardMaxNum(sign * row->AddPickUpCardMaxNum);
    }

    static void ChangeDrops(TrackableDictionary<std::string, int>& dic, const std::vector<int>& types,
                            const std::vector<std::string>& configs, const std::vector<int>& amounts,
                            int sign) {
        for (size_t i = 0; i < std::min({types.size(), configs.size(), amounts.size()}); i++) {
            dic[Text("{0}${1}", types[i], configs[i])] += sign * amounts[i];
        }
    }

    void TellShops() const {
        if (holder->isLocalPlayer()) Raise(EventName::GameEvent::OnShopItemRefreh);
    }

    std::vector<std::unique_ptr<SatisfiedManager>> satisfiedManagerList;
};
const Kinds<BaseBuffSkill>::Of<PropertyBuffSkill4> registered;

}  // namespace

}  // namespace vobrk
