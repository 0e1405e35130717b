#include "game/hud/follow/StateGrid.h"

#include "game/config/tables/BuffSkills.h"
#include "game/ui/PlayAnimator.h"

namespace vobrk {

void StateGrid::OnBuffSkillUIInit(const BuffStacks::Buff& data) {
    bars.Add(data->skill->row->UIStateSprite[0], data);
    ShowBars();
}

void StateGrid::OnSpecialBuffSkillUIInit(const BuffStacks::Buff& data) {
    specialStates.Add(data->skill->row->UISingleSprite, data);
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
