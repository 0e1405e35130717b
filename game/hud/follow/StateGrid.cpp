#include "game/hud/follow/StateGrid.h"

#include <algorithm>

#include "game/config/tables/BuffSkills.h"
#include "game/hud/FoeMoods.h"
#include "game/ui/PlayAnimator.h"

namespace vobrk {

void StateGrid::OnBuffSkillUIInit(const BuffStacks::Buff& data) {
    bars.Add(data->skill->row->UIStateSprite[0], data);
    ShowBars();
}

void StateGrid::OnSpecialBuffSkillUIInit(const BuffStacks::Buff& data) {
    const std::string& sign = data->skill->row->UISingleSprite;
    if (std::ranges::count(FoeMoods(), sign) > 0) return;
    specialStates.Add(sign, data);
    ShowSpecialStates();
}

void StateGrid::Clear() {
    bars.Clear();
    specialStates.Clear();
    ShowBars();
    ShowSpecialStates();
}

void StateGrid::Update() {
    if (bars.DropEnded()) ShowBars();
    if (specialStates.DropEnded()) ShowSpecialStates();
    for (int i = 0; i < stateBar.Count(); i++) stateBar[i].timeBar->SetValue(bars.Stacks()[i].Left());
}

void StateGrid::ShowBars() {
    stateBar.Fill(bars.Stacks(), [](StateSlider& slider, const BuffStacks::Stack& stack, int) {
        const auto& pictures = stack.Row().UIStateSprite;  // the icon, and what fills the bar
        slider.iconImage->SetSprite(stack.picture);
        if (pictures.size() > 1) slider.timeBar->SetBar(pictures[1]);
        slider.numText->text = std::to_string(stack.buffs.size());
    });
}

void StateGrid::ShowSpecialStates() {
    specialState.Fill(specialStates.Stacks(), [](SpecialState& state, const BuffStacks::Stack& stack, int) {
        state.iconImage->SetSprite(stack.picture);
        PlayAnimator(*state.iconImage, stack.Row().UISingleAnimator);
    });
}

}  // namespace vobrk
