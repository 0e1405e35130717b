#include "game/panels/cards/DeckTitle.h"

namespace vobrk {

void DeckTitle::UpdateView(const NewCardPageData& deck, int place, const Decks::Cards& cards) {
    selectImg->SetActive(deck.isWear);
    isWearTextObj->SetActive(deck.isWear);
    nameText->text = Decks::TitleOf(deck, place);
    const std::string sign = Decks::SignOf(cards);
    pageTypeImage->SetActive(!sign.empty());
    if (!sign.empty()) pageTypeImage->SetSprite(sign);
}

void DeckTitle::FlyFrom(Vector2 place, std::function<void()> then) { Fly(place, false, std::move(then)); }
void DeckTitle::FlyTo(Vector2 place, std::function<void()> then) { Fly(place, true, std::move(then)); }

void DeckTitle::Fly(Vector2 place, bool isAway, std::function<void()> then) {
    constexpr float seconds = 0.5f;
    Land();
    auto* bar = Root()->GetComponent<Widget>();
    const Vector2 home = bar->anchoredPosition;
    bar->SetLocalPosition(place);
    const Vector2 away = bar->anchoredPosition;
    flight = Tween::Share(Root(), seconds, [=](float share) {
        bar->anchoredPosition = Blend(away, home, isAway ? 1 - share : share);
    });
    flight->SetEase(Ease::InOutCubic)->OnComplete([=, then = std::move(then)] {
        bar->anchoredPosition = home;
        then();
    });
}

void DeckTitle::Land() {
    if (const TweenPtr flying = std::exchange(flight, nullptr)) flying->Kill(true);
}

}  // namespace vobrk
