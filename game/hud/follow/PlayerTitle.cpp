#include "game/hud/follow/PlayerTitle.h"

#include "engine/ui/Animate.h"
#include "game/config/tables/Profile.h"
#include "game/core/SceneName.h"
#include "game/ui/PlayAnimator.h"

namespace vobrk {

namespace {
enum class Appearance { Animator, Pop, Fill, Fade };  // SpecialAppearanceType
}

void PlayerTitle::UpdateTitleInfo(const PlayerTitleConfigRow& title) {
    const auto& params = title.SpecialAppearanceParams;
    if (params.size() >= 2) {
        Root()->localScale = {params[0], params[0]};
        Badge().anchoredPosition.y = params[1];
    }
    ShowTitle(Badge(), *titleText, *flowLight, title);
}

void PlayerTitle::Show(const PlayerTitleConfigRow& title) {
    Hide();
    UpdateTitleInfo(title);
    const auto kind = static_cast<Appearance>(title.SpecialAppearanceType);
    const auto& params = title.SpecialAppearanceParams;
    const float hold = params.size() >= 3 ? params[2] : 0;
    // In a gathering room players are still arriving, so the title comes later.
    float at = SceneName::IsRoomScene() ? 1.5f : kind == Appearance::Animator ? 0.5f : 1;

    playerTitleAnim = Tween::Sequence(&Badge());
    Tween& steps = *playerTitleAnim;
    steps.AppendInterval(at);
    steps.AppendCallback([this, kind, address = title.SpecialAppearanceAnimPath] {
        SetActive(true);
        if (kind == Appearance::Animator) PlayAnimator(Badge(), address);
        if (kind == Appearance::Pop) Root()->localScale = {0.1f, 0.1f};
        if (kind == Appearance::Fill) Badge().fillAmount = 0;
        if (kind == Appearance::Fill || kind == Appearance::Fade) Badge().alpha = 0;
    });
    auto scale = [&](float size, float seconds) {
        steps.Insert(at, Animate::Scale(*Root(), {size, size}, seconds));
    };
    auto fade = [&](float alpha, float seconds) { steps.Insert(at, Animate::Fade(*Root(), alpha, seconds)); };
    auto fill = [&](float amount, float seconds) {
        steps.Insert(at, Tween::To<float>(
                             &Badge(), [this] { return Badge().fillAmount; },
                             [this](float value) { Badge().fillAmount = value; }, amount, seconds));
    };
    switch (kind) {
        case Appearance::Animator:
            at += hold;
            break;
        case Appearance::Pop:
            scale(1, 0.5f);
            at += hold;
            scale(1.1f, 0.2f);
            at += 0.2f;
            scale(0, 0.2f);
            at += 0.2f;
            break;
        case Appearance::Fill:
            fade(1, 0.8f);
            fill(1, 1);
            at += hold;
            fade(0, 1);
            fill(0, 0.8f);
            at += 1;
            break;
        case Appearance::Fade:
            fade(1, 0.8f);
            at += hold;
            fade(0, 1);
            at += 1;
            break;
    }
    steps.AppendInterval(at - steps.Length());
    steps.OnComplete([this] { Hide(); });
}

void PlayerTitle::Hide() {
    if (playerTitleAnim) playerTitleAnim->Kill();
    PlayAnimator(Badge(), {});
    Badge().alpha = Badge().fillAmount = 1;
    SetActive(false);
}

}  // namespace vobrk
