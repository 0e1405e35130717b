#include "game/panels/looks/SweepLight.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "game/config/tables/Profile.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SweepLight> registered;
}

void SweepLight::Show(const PlayerTitleConfigRow& title) {
    run = title.IsSweep == 1 ? title.ActiveTime : 0;
    pause = title.IntervalTime;
    color = ColorFromText(title.Color).value_or(Color{}).WithAlpha(title.Power);
    sizeDelta.x = title.LargeWidth * ParentWidget()->Size().x;
    showsPicture = false;  // until it runs
}

void SweepLight::Update() {
    if (run <= 0) return;
    const double share = std::fmod(Clock::Seconds(), run + pause) / run;
    showsPicture = share < 1;
    const float way = ParentWidget()->Size().x + Size().x;
    anchoredPosition.x = (static_cast<float>(std::min(share, 1.0)) - 0.5f) * way;
}

void ShowTitle(Widget& badge, Label& words, SweepLight& light, const PlayerTitleConfigRow& title) {
    if (!title.SpritePath.empty()) badge.SetSprite(title.SpritePath);
    words.text = title.Translate(title.NameContent_TxLocalize);
    const auto& look = title.SpecialAppearanceParams;
    if (look.size() >= 6) words.style.outlineColor = {look[3] / 255, look[4] / 255, look[5] / 255};
    light.Show(title);
}

}  // namespace vobrk
