#include "game/hud/boss/BossHPColorChange.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/ui/Tween.h"
#include "game/config/tables/Settings.h"

namespace vobrk {

namespace {

constexpr float deathAnimationDuration = 0.1f, emptyFor = 0.5f;

constexpr Color Of(int r, int g, int b) {
    return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255};
}
constexpr Color colors[] = {Of(235, 2, 0),   Of(255, 158, 32), Of(0, 213, 80),
                            Of(0, 255, 255), Of(0, 142, 234),  Of(105, 25, 252)};
constexpr Color lastBarColor = Of(83, 83, 83);

}  // namespace

BossHPColorChange::BossHPColorChange(int64_t totalHp, int64_t hp) : totalHp(totalHp) {
    perHp = std::max(1, BaseSettingConfig::Instance->Get("BossperHp")->Value1);
    // A small remainder makes the top layer larger.
    const int64_t extra = totalHp % perHp;
    const bool isOwnLayer = extra > BaseSettingConfig::Instance->Get("ExtralHpBorderCount")->Value1;
    totalBarCount = std::max(1, static_cast<int>(totalHp / perHp) + isOwnLayer);
    hp = std::clamp<int64_t>(hp, 0, totalHp);
    curIndex = targetIndex = IndexOf(hp);
    hpShare = fakeShare = targetShare = ShareOf(hp);
}

int BossHPColorChange::IndexOf(int64_t hp) const {
    return std::clamp(static_cast<int>((hp + perHp - 1) / perHp), 1, totalBarCount);
}

float BossHPColorChange::ShareOf(int64_t hp) const {
    const int index = IndexOf(hp);
    const int64_t bottom = (index - 1) * perHp, top = index == totalBarCount ? totalHp : index * perHp;
    return top > bottom ? static_cast<float>(hp - bottom) / static_cast<float>(top - bottom) : 0;
}

Color BossHPColorChange::ColorOf(int index) const {
    if (index < 1) return lastBarColor;
    constexpr int all = std::size(colors);
    if (index < all || totalBarCount <= all) return colors[index - 1];
    return colors[1 + (index - all) % (all - 1)];  // red is the last layer's
}

void BossHPColorChange::ChangeValue(int64_t hp) {
    if (deadFor >= 0) return;
    hp = std::clamp<int64_t>(hp, 0, totalHp);
    targetIndex = IndexOf(hp);
    targetShare = ShareOf(hp);
    if (hp > 0) return;
    deadFor = 0;
    shareAtDeath = hpShare;
    indexAtDeath = curIndex;
}

void BossHPColorChange::Step(float seconds) {
    if (deadFor >= 0) return StepDeath(seconds);
    constexpr float close = 0.001f;
    auto ease = [seconds](float& share, float goal, float speed) {
        share += (goal - share) * std::min(3 * seconds * speed, 1.0f);
        return std::abs(share - goal) < close;
    };
    if (curIndex < targetIndex) {
        if (!ease(hpShare, 1, 20)) return;
        curIndex++;
        hpShare = fakeShare = 0;
    } else if (curIndex > targetIndex) {
        if (!ease(hpShare, 0, 30)) return;
        curIndex--;
        hpShare = fakeShare = 1;
    } else {
        ease(fakeShare, targetShare, 5);
        if (ease(hpShare, targetShare, 10)) hpShare = fakeShare = targetShare;
    }
}

void BossHPColorChange::StepDeath(float seconds) {
    deadFor += seconds;
    const float left = 1 - Eased(Ease::InOutCubic, std::min(deadFor / deathAnimationDuration, 1.0f));
    hpShare = fakeShare = shareAtDeath * left;
    curIndex = static_cast<int>(static_cast<float>(indexAtDeath) * left);
}

bool BossHPColorChange::IsOver() const { return deadFor > deathAnimationDuration + emptyFor; }

}  // namespace vobrk
