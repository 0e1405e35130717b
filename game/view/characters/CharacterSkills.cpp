// How the body shows its skills. Each clip lasts as long as the skill does in the tables.
#include "engine/view/parts/Animator.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"
#include "game/view/characters/AnimatorClips.h"

namespace vobrk {

using Event = EventName::GameEvent;

void AnimatorCharacterRenderController::ListenToSkills(const std::string& skillHolderId) {
    if (skillHolderId.empty()) return;
    const auto& containers = SkillHolderConfig::Instance->Get(skillHolderId)->SkillContainerName;
    for (size_t i = 0; i < containers.size() && i < AnimatorParam::Containers; i++) {
        const SkillContainerConfigRow& row = *SkillContainerConfig::Instance->Get(containers[i]);
        const int container = static_cast<int>(i);
        auto hear = [&](std::string_view event, Delegate listener) {
            const std::string name = Text("{0}{1}{2}", event, Owner()->name, row.Id);
            RemoveListener(name);  // another shape may have the same skill
            AddListener(name, std::move(listener));
        };
        hear(Event::OnSkillContainerUse,
             Listener<bool, int>([this, &row, container](bool isAccumlate, int index) {
                 OnUseSkill(row, container, isAccumlate, index);
             }));
        if (row.AccumlateTime == 0) continue;
        hear(Event::OnStartAccumlate,
             Listener<>([this, &row, container] { OnStartAccumlate(row, container); }));
        for (std::string_view event : {Event::OnEndAccumlate, Event::OnStopAccumlate}) {
            hear(event, Listener<>([this] { OnEndAccumalte(); }));
        }
    }
}

// Finds the layer with this clip and makes the clip last this long.
std::optional<size_t> AnimatorCharacterRenderController::LayerWith(const std::string& clip,
                                                                   const std::string& speed,
                                                                   float seconds) const {
    for (size_t layer = 0; layer < std::min<size_t>(layers.size(), 2); layer++) {
        const std::string name = layer == 0 ? clip : clip + "Layer2";
        if (Utils::SetAnimatorClipPlayTime(*animator, speed, seconds, name)) return layer;
    }
    return {};
}

void AnimatorCharacterRenderController::OnUseSkill(const SkillContainerConfigRow& row, int container,
                                                   bool isAccumlate, int index) {
    if (isAccumlate) OnEndAccumalte();
    const std::vector<std::string>& skills = isAccumlate ? row.AccumlateSkill : row.Skill;
    const int steps = std::min(static_cast<int>(skills.size()), AnimatorParam::Steps);
    // If all skills are used at once, shows the first one that has a clip.
    for (int step = index; step < steps; step++) {
        if (ShowSkill(*SkillConfig::Instance->Get(skills[step]), container, step, isAccumlate) || index > 0)
            return;
    }
}

bool AnimatorCharacterRenderController::ShowSkill(const SkillConfigRow& skill, int container, int step,
                                                  bool isAccumlate) {
    const AnimatorParam::Names names = AnimatorParam::NamesOf(container, step, isAccumlate);
    const int param =
        isAccumlate ? AnimatorParam::AccumlateSkill(container, step) : AnimatorParam::Skill(container, step);
    if (skill.ClassName == "MoveSkill" || skill.ClassName == "InOutSkill") {
        if (layers.empty() || !animator->Controller()->FindClip(names.clip)) return false;
        SetAnimatorParam(param, 0);
        isStopRunAnimtor = true;  // until it has moved
        aimTargetSetParam = {param, 0};
        return true;
    }
    const float seconds = static_cast<float>(Utils::TryGetValue(skill.SpecialTime, 1)) / 1000;
    const auto layer = seconds > 0 ? LayerWith(names.clip, names.speed, seconds) : std::nullopt;
    if (!layer) return false;
    layers[*layer].curSetSkillParam = param;
    layers[*layer].useSkillAnimationEndTime = Now() + seconds;
    aimTargetSetParam = {param, *layer};
    return true;
}

// Shows the entity as if it charged the skill.
void AnimatorCharacterRenderController::WindUp(int skillIndex, FP seconds) {
    const int param = AnimatorParam::Accumlate(skillIndex);
    const float time = seconds.AsFloat();
    const auto layer =
        LayerWith(Text("Accumlate{0}", skillIndex), Text("accumlate{0}Speed", skillIndex), time);
    if (!layer || (time == 0 && layers[*layer].curSetSkillParam != param)) return;
    layers[*layer].curSetSkillParam = param;
    layers[*layer].useSkillAnimationEndTime = time == 0 ? 0 : Now() + time + AnimatorParam::BlowDelay;
}

void AnimatorCharacterRenderController::OnStartAccumlate(const SkillContainerConfigRow& row, int container) {
    const auto layer = LayerWith(Text("Accumlate{0}", container), Text("accumlate{0}Speed", container),
                                 static_cast<float>(row.AccumlateTime) / 1000);
    if (!layer) return;
    layers[*layer].isAccumlate = true;
    SetAnimatorParam(AnimatorParam::Accumlate(container), *layer);
}

void AnimatorCharacterRenderController::OnEndAccumalte() {
    for (Layer& layer : layers) layer.isAccumlate = false;
}

void AnimatorCharacterRenderController::AddWeaponUseListener(const std::string& eventName,
                                                             const std::string& paramName,
                                                             const std::string& skillContainerId) {
    const auto container = AnimatorParam::Container(paramName);
    if (!container) return;
    const SkillContainerConfigRow& row = *SkillContainerConfig::Instance->Get(skillContainerId);
    AddListener(eventName,
                Listener<bool, int>([this, &row, container = *container](bool isAccumlate, int index) {
                    OnUseSkill(row, container, isAccumlate, index);
                }));
}

}  // namespace vobrk
