// Skills of an entity as its body shows them: each clip lasts as long as the tables let the skill last.
#include "engine/view/parts/Animator.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"
#include "game/view/characters/AnimatorClips.h"

namespace vobrk {

using Event = EventName::GameEvent;

std::string AnimatorCharacterRenderController::EventOf(std::string_view event,
                                                       const SkillContainerConfigRow& row) const {
    return Text("{0}{1}{2}", event, Owner()->name, row.Id);
}

void AnimatorCharacterRenderController::SetSkillAnimationTime(const std::string& skillHolderId) {
    if (skillHolderId.empty() || !animator) return;
    const auto& containers = SkillHolderConfig::Instance->Get(skillHolderId)->SkillContainerName;
    for (size_t i = 0; i < containers.size() && i < AnimatorParam::Containers; i++) {
        const SkillContainerConfigRow& row = *SkillContainerConfig::Instance->Get(containers[i]);
        const int container = static_cast<int>(i);
        bool isShown = false;
        auto set = [&](const std::vector<std::string>& skills, bool isAccumlate) {
            for (size_t step = 0; step < skills.size() && step < AnimatorParam::Steps; step++) {
                const SkillConfigRow& skill = *SkillConfig::Instance->Get(skills[step]);
                isShown |= SetSkill(skill, container, static_cast<int>(step), isAccumlate);
            }
        };
        set(row.Skill, false);
        if (row.AccumlateTime != 0) {
            SetAccumlate(row, container);
            set(row.AccumlateSkill, true);
        }
        if (!isShown) continue;
        AddListener(EventOf(Event::OnSkillContainerUse, row),
                    Listener<bool, int>([this, container](bool isAccumlate, int index) {
                        OnUseSkill(isAccumlate, container, index);
                    }));
    }
}

// The layer that has such a clip, which then lasts so long.
std::optional<size_t> AnimatorCharacterRenderController::LayerWith(const std::string& clip,
                                                                   const std::string& speed,
                                                                   float seconds) const {
    if (Utils::SetAnimatorClipPlayTime(*animator, speed, seconds, clip)) return 0;
    if (Utils::SetAnimatorClipPlayTime(*animator, speed, seconds, clip + "Layer2")) return 1;
    return {};
}

bool AnimatorCharacterRenderController::SetSkill(const SkillConfigRow& skill, int container, int step,
                                                 bool isAccumlate) {
    const AnimatorParam::Names names = AnimatorParam::NamesOf(container, step, isAccumlate);
    const int param =
        isAccumlate ? AnimatorParam::AccumlateSkill(container, step) : AnimatorParam::Skill(container, step);
    if (skill.ClassName == "MoveSkill" || skill.ClassName == "InOutSkill") {
        if (!animator->Controller() || !animator->Controller()->FindClip(names.clip)) return false;
        skillAnimationDic[param] = {-1, 0};
        return true;
    }
    const float seconds = static_cast<float>(Utils::TryGetValue(skill.SpecialTime, 1)) / 1000;
    if (seconds <= 0) return false;
    const auto layer = LayerWith(names.clip, names.speed, seconds);
    if (layer) skillAnimationDic[param] = {seconds, *layer};
    return layer.has_value();
}

void AnimatorCharacterRenderController::SetAccumlate(const SkillContainerConfigRow& row, int container) {
    const auto layer = LayerWith(Text("Accumlate{0}", container), Text("accumlate{0}Speed", container),
                                 static_cast<float>(row.AccumlateTime) / 1000);
    if (!layer) return;
    const int param = AnimatorParam::Accumlate(container);
    skillAnimationDic[param] = {0, *layer};
    AddListener(EventOf(Event::OnStartAccumlate, row),
                Listener<>([this, param] { OnStartAccumlate(param); }));
    for (std::string_view event : {Event::OnEndAccumlate, Event::OnStopAccumlate}) {
        AddListener(EventOf(event, row), Listener<>([this] { OnEndAccumalte(); }));
    }
}

void AnimatorCharacterRenderController::OnUseSkill(bool isAccumlate, int container, int skillIndex) {
    if (isAccumlate) OnEndAccumalte();
    const int param = isAccumlate ? AnimatorParam::AccumlateSkill(container, skillIndex)
                                  : AnimatorParam::Skill(container, skillIndex);
    auto known = skillAnimationDic.find(param);
    if (known == skillAnimationDic.end() || known->second.layer >= layers.size()) return;
    const auto [time, place] = known->second;
    aimTargetSetParam = param;
    if (time < 0) {
        SetAnimatorParam(param, place);
        isStopRunAnimtor = true;
        return;
    }
    layers[place].curSetSkillParam = param;
    layers[place].useSkillAnimationEndTime = Now() + time;
}

void AnimatorCharacterRenderController::OnStartAccumlate(int param) {
    const size_t place = skillAnimationDic.at(param).layer;
    if (place >= layers.size()) return;
    layers[place].isAccumlate = true;
    SetAnimatorParam(param, place);
}

void AnimatorCharacterRenderController::OnEndAccumalte() {
    for (Layer& layer : layers) layer.isAccumlate = false;
}

void AnimatorCharacterRenderController::AddWeaponUseListener(const std::string& eventName,
                                                             const std::string& paramName,
                                                             const std::string& skillHolderId) {
    const auto container = AnimatorParam::Container(paramName);
    if (!container) return;
    if (weaponSkillHolders.insert(skillHolderId).second) SetSkillAnimationTime(skillHolderId);
    AddListener(eventName, Listener<bool, int>([this, container = *container](bool isAccumlate, int index) {
                    OnUseSkill(isAccumlate, container, index);
                }));
}

}  // namespace vobrk
