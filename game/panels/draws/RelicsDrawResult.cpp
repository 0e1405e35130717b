#include "game/panels/draws/RelicsDrawResult.h"

#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/config/GoodsType.h"
#include "game/core/AudioClipManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

constexpr int onAPage = 10, many = 20, legend = 3;
constexpr float begin = 0.4f, span = 1, turn = 0.2f;  // seconds

bool IsRelic(const Reward& reward) { return reward.type == static_cast<int>(GoodsType::Relic); }

int RarityOf(const Reward& reward) {
    const auto goods = UIUtils::FindGoods(reward.type, reward.config);
    return goods ? std::clamp(goods->rarity, 1, 4) : 1;
}

// Relics come first, then large amounts, then the rest.
int RankOf(const Reward& reward) {
    constexpr int apart = 4;
    const int rarity = RarityOf(reward);
    return IsRelic(reward) ? rarity + apart : reward.num >= many ? rarity : rarity - apart;
}

bool IsSpecial(const Reward& reward) { return IsRelic(reward) || reward.num >= many; }

}  // namespace

int RelicsDrawResult::Take(std::vector<Reward> newDrawn) {
    drawn = std::move(newDrawn);
    int best = 1;
    for (const Reward& reward : drawn) {
        if (IsSpecial(reward)) best = std::max(best, RarityOf(reward));
    }
    if (drawn.size() > onAPage) std::ranges::stable_sort(drawn, std::greater(), RankOf);
    return best;
}

int RelicsDrawResult::PageCount() const { return (static_cast<int>(drawn.size()) + onAPage - 1) / onAPage; }

void RelicsDrawResult::Show(std::function<void()> whenReady) {
    onReady = std::move(whenReady);
    lastPageBtn->SetClick([this] { ShowPage(page - 1, 0.3f); });
    nextPageBtn->SetClick([this] { ShowPage(page + 1, 0.3f); });
    SetActive(true);
    Root()->GetComponent<Widget>()->alpha = 0;
    Animate::Fade(*Root(), 1, begin);
    ShowPage(0, 1);
}

// A page has an upper and a lower row, which are filled in turn. If there are only two things, both are in
// the upper row.
void RelicsDrawResult::ShowPage(int newPage, float pace) {
    Stop();
    page = std::clamp(newPage, 0, std::max(0, PageCount() - 1));
    const auto first = drawn.begin() + page * onAPage;
    const std::vector<Reward> here(first, first + std::min<ptrdiff_t>(onAPage, drawn.end() - first));
    std::vector<size_t> upper, lower;
    for (size_t i = 0; i < here.size(); i++) (i % 2 == 0 || here.size() == 2 ? upper : lower).push_back(i);
    const float step = span / static_cast<float>(std::max<size_t>(1, here.size()));
    auto fill = [&](DrawGetItem& item, size_t i, int) {
        shown.emplace_back(&item, here[i]);
        Turn(item, here[i], (begin + step * static_cast<float>(i)) * pace);
    };
    upperItem.Fill(upper, fill);
    lowerItem.Fill(lower, fill);
    lastPageBtn->SetActive(page > 0);
    nextPageBtn->SetActive(page + 1 < PageCount());
    closeResultBtn->SetActive(false);
    steps = Tween::Sequence(Root()->GetComponent<Widget>());
    steps->AppendInterval((begin + span) * pace + 2 * turn)->OnComplete([this] { Finish(); });
}

void RelicsDrawResult::Turn(DrawGetItem& item, const Reward& reward, float delay) {
    SceneObject& object = *item.turning.Object();
    item.effect->SetActive(false);
    item.newObj->SetActive(false);
    item.back->SetActive(true);
    item.goodsItem->SetActive(false);
    item.nameText->text.clear();
    item.turning->alpha = 0;
    object.localScale = {1, 1};
    auto turned = [&](Vector2 scale) {
        TweenPtr half = Animate::Scale(object, scale, turn / 2);
        half->SetEase(Ease::Linear);
        return half;
    };
    TweenPtr steps = Tween::Sequence(item.turning.Get());
    steps->AppendInterval(delay)->Append(Animate::Fade(object, 1, turn))->Append(turned({0, 1}));
    steps->AppendCallback([this, &item, reward] { ShowFace(item, reward); })->Append(turned({1, 1}));
    turns.push_back(steps);
}

void RelicsDrawResult::ShowFace(DrawGetItem& item, const Reward& reward) {
    item.back->SetActive(false);
    item.goodsItem->SetActive(true);
    item.goodsItem->InitGoodsItem({reward.type, reward.config, reward.num});
    UIUtils::SetItemName(reward.config, reward.type, *item.nameText, false);
}

void RelicsDrawResult::Finish() {
    bool isLoud = false;
    for (auto& [item, reward] : shown) {
        item->newObj->SetActive(IsRelic(reward));
        const bool shines = IsSpecial(reward) && RarityOf(reward) >= legend;
        item->effect->SetActive(shines);
        if (!shines) continue;
        item->effect->color = UIUtils::GetGameItemColor(RarityOf(reward));
        Animate::Pop(*item->effect.Object(), 0.3f);
        isLoud = true;
    }
    if (isLoud) AudioClipManager::PlayEffectSound("UI/starLevelUp");
    closeResultBtn->SetActive(true);
    if (onReady) onReady();
}

void RelicsDrawResult::Skip() {
    if (!IsTurning()) return;
    steps->Kill();
    for (const TweenPtr& one : turns) one->Kill();
    for (auto& [item, reward] : shown) {
        item->turning->alpha = 1;
        item->turning.Object()->localScale = {1, 1};
        ShowFace(*item, reward);
    }
    Finish();
}

void RelicsDrawResult::Stop() {
    if (steps) steps->Kill();
    for (const TweenPtr& one : turns) one->Kill();
    turns.clear();
    shown.clear();
}

}  // namespace vobrk
