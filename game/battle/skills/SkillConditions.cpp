#include "game/battle/skills/SkillConditions.h"

#include <algorithm>

#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/rules/PropertyLimitManager.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/core/AudioClipManager.h"
#include "game/core/Conversions.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/lockstep/Later.h"

namespace vobrk {

namespace {

const Kinds<BaseSkillCondition>::Of<AttackIntervalSkillCondition> attackInterval;
const Kinds<BaseSkillCondition>::Of<AttackIntervalComboSkillCondition> attackIntervalCombo;
const Kinds<BaseSkillCondition>::Of<BulletNumSkillCondition> bulletNum;
const Kinds<BaseSkillCondition>::Of<HaveTargetSkillCondition> haveTarget;

FP Now() { return LockvaneManager::Time(); }

}  // namespace

void BaseSkillCondition::InitConfig(const SkillConditionConfigRow* row, SkillContainer* skillContainer) {
    this->row = row;
    this->skillContainer = skillContainer;
}

void BaseSkillCondition::SetPropertyHolder(PropertyHolder* holder) { this->holder = holder; }

void AttackIntervalSkillCondition::InitConfig(const SkillConditionConfigRow* row,
                                              SkillContainer* skillContainer) {
    BaseSkillCondition::InitConfig(row, skillContainer);
    SetConfigAttackDeltaTime(Utils::ToMilliFP(row->AttackInterval));
}

void AttackIntervalSkillCondition::SetConfigAttackDeltaTime(FP value) {
    SetAttackDeltaTime(value);
    configAttackDeltaTime = coolingTimeAttackDeltaTime = value;
}

void AttackIntervalSkillCondition::SetAttackDeltaTime(FP value) {
    originalAttackDeltaTime = value;
    limitAttackDeltaTime =
        std::max({value, PropertyLimitManager::AttackIntervalLimit, buffLimitAttackDeltaTime});
}

void AttackIntervalSkillCondition::SetBuffLimitAttackDeltaTime(FP value) {
    buffLimitAttackDeltaTime = value;
    SetAttackDeltaTime(value == 0 ? originalAttackDeltaTime : limitAttackDeltaTime);
}

bool AttackIntervalSkillCondition::IsCan(int) { return nextCanTime <= Now(); }

void AttackIntervalSkillCondition::Use(int) {
    nextCanTime = Now() + limitAttackDeltaTime;
    onUse.Raise("attack interval");
}

void AttackIntervalComboSkillCondition::InitConfig(const SkillConditionConfigRow* row,
                                                   SkillContainer* skillContainer) {
    AttackIntervalSkillCondition::InitConfig(row, skillContainer);
    skillInterval = row->Id.find("StarlightGolem_") == std::string::npos ? FP::Half * FP::Half : FP::Half;
}

void AttackIntervalComboSkillCondition::Use(int) { comboContainer ? CombinationUse(false) : ComboUse(false); }

void AttackIntervalComboSkillCondition::UseAccumlateSkill(int) {
    comboContainer ? CombinationUse(false) : ComboUse(true);
}

void AttackIntervalComboSkillCondition::CancelTimers() {
    if (refreshNextCanTimeTimer.IsSet()) inSkillInterval = false;
    refreshNextCanTimeTimer.Remove();
    refreshNextSkillValidTimeTimer.Remove();
}

void AttackIntervalComboSkillCondition::ComboUse(bool isAccumlate) {
    CancelTimers();
    const SkillContainer& container = *skillContainer;
    int step = isAccumlate ? container.nextAccumlateSkillIndex : container.nextSkillIndex;
    int count = isAccumlate ? static_cast<int>(container.accumlateSkills.size()) : container.comboLimitNum;
    const auto& windows =
        isAccumlate ? container.nextAccumlateSkillValidTimes : container.nextSkillValidTimes;
    if (step >= static_cast<int>(windows.size()) || step + 1 >= count) {
        AttackIntervalSkillCondition::Use(0);
        ShowComboIcon(0, false);
        NewNextSkillValid = NewNextSkillValidDelayTime = Now();
        return;
    }

    FP window = windows[static_cast<size_t>(step)];
    inSkillInterval = true;
    nextCanTime = Now() + skillInterval;
    onUse.Raise("attack interval");
    refreshNextSkillValidTimeTimer.Set(
        [this, window, step, isAccumlate] {
            OpenWindow(window);
            ShowComboIcon(step + 1, isAccumlate);
        },
        skillInterval);
    refreshNextCanTimeTimer.Set(
        [this] {
            nextCanTime = Now() + limitAttackDeltaTime;
            skillContainer->nextSkillIndex = 0;
            ShowComboIcon(0, false);
        },
        window + skillInterval + (isAccumlate ? container.accumlateTime : FP()));
}

void AttackIntervalComboSkillCondition::OpenWindow(FP window) {
    inSkillInterval = false;
    NewNextSkillValidDelayTime = window;
    NewNextSkillValid = Now() + window;
}

void AttackIntervalComboSkillCondition::ShowComboIcon(int step, bool isAccumlate) {
    const SkillContainer& container = *skillContainer;
    const SkillHolder& skillHolder = container.skillHolder;
    if (!skillHolder.isWeapon() || container.skillIndex != 1 || skillHolder.skill1Replaced()) return;
    if (!holder || !holder->isLocalPlayer()) return;
    const auto& icons = container.row.SpritePath;
    if (isAccumlate && container.skillComboType() == 2) step += static_cast<int>(container.skills.size());
    if (icons.size() < 2 || step >= static_cast<int>(icons.size())) return;
    Raise(EventName::GameEvent::OnWeaponSkillCombo, icons[static_cast<size_t>(step)]);
}

void AttackIntervalComboSkillCondition::CombinationSkillStart() {
    const auto& param = comboContainer->comboRow->ComboSkillParam;
    skillInterval = Utils::ToMilliFP(param[3]);
    SetConfigAttackDeltaTime(Utils::ToMilliFP(param[1]));
    CombinationUse(true);
}

void AttackIntervalComboSkillCondition::CombinationUse(bool isStart) {
    CancelTimers();
    FP interval = skillInterval;
    if (isStart) {
        inSkillInterval = true;
    } else {
        onUse.Raise("attack interval");
        interval = limitAttackDeltaTime;
    }
    nextCanTime = Now() + interval;
    FP window = Utils::ToMilliFP(comboContainer->comboRow->ComboSkillParam[2]);
    refreshNextSkillValidTimeTimer.Set([this, window] { OpenWindow(window); }, interval);
    if (!isStart && comboContainer->canUseTime == 1) return;  // this was its last use
    refreshNextCanTimeTimer.Set(
        [this] {
            nextCanTime = Now() + limitAttackDeltaTime;
            comboContainer->ReplaceComboEnd();
        },
        window + interval);
}

void BulletNumSkillCondition::InitConfig(const SkillConditionConfigRow* row, SkillContainer* skillContainer) {
    BaseSkillCondition::InitConfig(row, skillContainer);
    curCilp = clipCapacity = row->ClipCapacity;
    reloadTime = Utils::ToMilliFP(row->ReloadTime);
}

void BulletNumSkillCondition::SetReloadTimeReducePercent(int value) {
    _reloadTimeReducePercent = value;
    int percentLeft = 100 - std::min(value, PropertyLimitManager::ReduceReloadTimePercentLimit);
    reloadTime = Utils::ToMilliFP(row->ReloadTime) * Utils::ToMilliFP(percentLeft * 10);
}

void BulletNumSkillCondition::SetPropertyHolder(PropertyHolder* holder) {
    BaseSkillCondition::SetPropertyHolder(holder);
    if (!holder) {
        StopReload();
    } else if (curCilp < 1) {
        Reload();
    }
}

void BulletNumSkillCondition::Use(int) { Take(row->UseBulletPerFire); }
void BulletNumSkillCondition::UseAccumlateSkill(int) { Take(row->AccumlatorUseBullet); }

void BulletNumSkillCondition::Take(int bullets) {
    curCilp -= bullets;
    if (curCilp < 1) Reload();
}

void BulletNumSkillCondition::Reload() {
    if (curCilp == clipCapacity || isReloading()) return;
    reloadBeginTime = Now();
    reloadTimer.Set([this] { curCilp = clipCapacity; }, reloadTime);
    if (!row->ReloadSound.empty()) {
        reloadSoundIndex = AudioClipManager::PlayEffectSoundInTime(row->ReloadSound, reloadTime.AsFloat());
    }
    skillContainer->ForceResetNextIndex();
    onReload.Raise("reload");
    if (holder) {
        Raise(Text("{0}{1}", EventName::GameEvent::OnReload, holder->index), this);
    }

    // This is called even after a reload that was interrupted, as long as somebody carries the weapon.
    Later(reloadTime, [self = Ref(this)] {
        if (self) self->TellReloadEffects();
    });
}

void BulletNumSkillCondition::TellReloadEffects() const {
    if (!holder) return;
    // A copy, since the triggered skills may add or remove others.
    for (IReloadEffect* effect : TrackableList<IReloadEffect*>(holder->ReloadTriggerBuffSkillList)) {
        effect->AddBuffAfterReload();
    }
    for (IReloadEffect* effect : TrackableList<IReloadEffect*>(holder->ReloadTriggerUseSkillList)) {
        effect->UseSkillAfterReload();
    }
}

void BulletNumSkillCondition::StopReload() {
    if (!isReloading()) return;
    reloadTimer.Remove();
    reloadBeginTime = 0;
    AudioClipManager::PauseSound(reloadSoundIndex);
    onStopReload.Raise("stop of a reload");
}

bool HaveTargetSkillCondition::IsCan(int holderIndex) {
    const PropertyHolder* user = PropertyManager::Instance()->GetHolder(holderIndex);
    const PropertyHolder* target = user ? user->GetTarget() : nullptr;
    return target && !target->isDead();
}

}  // namespace vobrk
