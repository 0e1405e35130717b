#include "game/panels/draws/SummonOpening.h"

#include <algorithm>
#include <cmath>

#include "game/config/tables/Cards.h"
#include "game/core/AudioClipManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

constexpr float shortOpening = 1.4f, longOpening = 2.65f, zoom = 0.5f, flash = 0.6f, leave = 0.2f;  // seconds
constexpr int rare = 1;

}  // namespace

void SummonOpening::Play(int rarity, std::vector<std::string> newCards, std::function<void()> onEnd) {
    Stop();
    SetActive(true);
    cardMask->SetActive(false);
    bg->alpha = 1;
    const bool isLong = rarity > rare;
    const float seconds = isLong ? longOpening : shortOpening;
    AudioClipManager::PlayEffectSound(isLong ? "UI/summonCard" : "UI/summonCardShort");

    Widget* owner = Root()->GetComponent<Widget>();
    owner->alpha = 1;
    auto during = [owner](float length, std::function<void(float)> look) {
        TweenPtr part = Tween::Share(owner, length, std::move(look));
        part->SetEase(Ease::Linear);
        return part;
    };
    steps = Tween::Sequence(owner);
    steps->Append(during(seconds, [=, this](float share) { ShowPack(rarity, share * seconds, seconds); }));
    std::ranges::stable_sort(newCards, std::greater(), RarityOfCard);
    for (const std::string& id : newCards) {
        steps->AppendCallback([this, id] { Present(id); });
        steps->Append(during(zoom, [this](float share) { ShowZoom(share); }));
        steps->AppendCallback([] { AudioClipManager::PlayEffectSound("UI/RelicsShow"); });
        steps->Append(during(flash, [this](float share) { ShowFlash(share); }));
    }
    steps->AppendCallback(std::move(onEnd));
    steps->Append(during(leave, [owner](float share) { owner->alpha = 1 - share; }));
    steps->OnComplete([this] { SetActive(false); });
}

void SummonOpening::Stop() {
    if (steps) steps->Kill();
    steps.reset();
    SetActive(false);
}

// The pack falls and lands softly. The light grows from the most common colour to that of the best card, then
// the pack bursts open.
void SummonOpening::ShowPack(int rarity, float time, float end) {
    constexpr float above = 620, fall = 0.35f, burst = 0.25f;
    const float fallen = std::min(1.0f, time / fall);
    pack->anchoredPosition.y = above * (1 - fallen * fallen);
    const float sway = fallen < 1 ? 0 : std::sin((time - fall) * 22) * 0.16f * std::exp(-(time - fall) * 7);
    const float opened = std::max(0.0f, time - (end - burst)) / burst;
    pack.Object()->localScale = Vector2{1 + sway, 1 - sway} * (1 + opened * 0.7f);
    pack->alpha = 1 - opened * opened;

    const float share = std::max(0.0f, time - fall) / (end - fall);
    const int grade = 1 + static_cast<int>(share * 1.4f * static_cast<float>(rarity));
    const Color colour = UIUtils::GetGameItemColor(std::clamp(grade, rare, std::max(rarity, rare)));
    rays->color = colour.WithAlpha(0.8f * share);
    glow->color = colour.WithAlpha(std::min(1.0f, 2 * share));
    const float size = 0.4f + 0.7f * share + opened * opened * 2;
    rays.Object()->localScale = glow.Object()->localScale = {size, size};
    rays.Object()->localRotation = time * 40;
}

void SummonOpening::Present(const std::string& id) {
    cardMask->SetActive(true);
    card->Show(id);
    cardeffect->color = UIUtils::GetGameItemColor(RarityOfCard(id));
    cardeffect->alpha = 0;
}

// A card shrinks from twice its size. The first card appears while the pack's light fades.
void SummonOpening::ShowZoom(float share) {
    const float size = 2 - 1.1f * std::pow(share, 5.0f), shown = std::min(1.0f, share * 4);
    card.Object()->localScale = {size, size};
    card->Root()->GetComponent<Widget>()->alpha = shown;
    bg->alpha = std::min(bg->alpha, 1 - shown);
    cardMask->alpha = 1 - bg->alpha;
}

void SummonOpening::ShowFlash(float share) {
    const float size = 0.4f + 1.2f * std::sqrt(share);
    cardeffect.Object()->localScale = {size, size};
    cardeffect->alpha = std::min(1.0f, 2 * (1 - share));
}

}  // namespace vobrk
