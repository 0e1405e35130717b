#include "game/panels/games/PictureBoard.h"

#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/core/AudioClipManager.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

constexpr int taken = 2;

bool Has(const std::vector<int>& states, int place, int state) {
    return place < std::ssize(states) && states[static_cast<size_t>(place)] == state;
}

}  // namespace

void PictureBoard::ShowCard(Card& card, int place, bool isTurned) const {
    card.Mask->SetClick([this, place] { onPress(place); });
    card.Mask->SetActive(!isTurned);
    card.Mask->alpha = 1;
    card.Mask.Object()->localScale = {1, 1};
}

void PictureBoard::Show(const std::vector<int>& cardStates, const std::vector<int>& boxStates,
                        const std::vector<Reward>& prizes) {
    if (IsTurning()) turning->Kill(true);  // and runs what waits for its end
    std::vector<int> cards = cardStates;
    cards.resize(count);
    fragmentItem.Fill(cards, [&](Card& card, int state, int place) { ShowCard(card, place, state == 1); });
    for (int i = 0; i < box.Count(); i++) {
        box[i].SetActive(i < std::ssize(prizes));
        if (i >= std::ssize(prizes)) continue;
        const Reward& prize = prizes[static_cast<size_t>(i)];
        const bool isTaken = Has(boxStates, i, taken);
        box[i].InitGoodsItem({prize.type, prize.config, prize.num});
        RewardRow::ShowState(box[i], isTaken ? RewardState::Taken : RewardState::Short);
        box[i].SetClick(
            [isTaken] { Toast(isTaken ? "已经领取过了，不要太贪心哦~" : "连成一条直线方可解锁宝箱哦~"); });
    }
}

void PictureBoard::Turn(const std::vector<int>& cards, std::function<void()> onEnd) {
    constexpr float narrows = 0.2f, widens = 0.5f;
    turning = Tween::Sequence(Root()->GetComponent<Widget>());
    auto add = [this](float at, const TweenPtr& step) {
        step->SetEase(Ease::OutCubic);
        turning->Insert(at, step);
    };
    for (int place : cards) {
        if (place < 0 || place >= fragmentItem.Count()) continue;
        SceneObject& card = *fragmentItem[place].Mask.Object();
        card.SetActive(true);
        add(0, Animate::Scale(card, {0, 1}, narrows));
        add(narrows, Animate::Scale(card, {1, 1}, widens));
        add(narrows, Animate::Fade(card, 0, widens));
    }
    turning->OnComplete([this, cards, onEnd = std::move(onEnd)] {
        for (int place : cards)
            if (place >= 0 && place < fragmentItem.Count()) fragmentItem[place].Mask->SetActive(false);
        onEnd();
    });
    AudioClipManager::PlayEffectSound("UI/summonCardShort");
}

}  // namespace vobrk
