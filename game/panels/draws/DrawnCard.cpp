#include "game/panels/draws/DrawnCard.h"

#include "engine/ui/Animate.h"
#include "game/config/tables/Cards.h"
#include "game/core/AudioClipManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

constexpr int epic = 2, legendCard = 3;
constexpr Vector2 edge{0, 1}, flat{1, 1};

TweenPtr Turned(SceneObject& object, Vector2 scale) {
    TweenPtr turn = Animate::Scale(object, scale, 0.1f);
    turn->SetEase(Ease::Linear);
    return turn;
}

}  // namespace

int RarityOfCard(const std::string& card) { return NewCardPackageConfig::Instance->Get(card)->Rarity; }

void DrawnFace::Show(const std::string& id) {
    const auto& row = *NewCardPackageConfig::Instance->Get(id);
    SetNewCardPackage(id);
    cardexplan->text = row.Translate(row.CardExplanation_TxLocalize);
}

void DrawnCard::Show(const std::string& newId, const MaterialData& newPieces, bool newIsNew) {
    id = newId;
    pieces = newPieces;
    isNew = newIsNew;
    if (!place) place = turning->anchoredPosition;
    card->Show(id);
    if (const auto goods = pieces.num > 0 ? UIUtils::FindGoods(pieces.id, "") : std::nullopt) {
        const int rarity = NewCardPackageConfig::Instance->Get(id)->Rarity;
        cardfragment->Root()->GetComponent<Widget>()->SetSprite(Text("Panels/card_{0}", rarity));
        cardfragment->icon->SetSprite(goods->icon);
        cardfragment->name->text = goods->name;
        cardfragment->num->text = Text("x{0}", pieces.num);
    }
    Hide();
}

void DrawnCard::Hide() {
    if (fall) fall->Kill();
    SetActive(false);
}

void DrawnCard::Fall(float delay) {
    SceneObject& object = *turning.Object();
    SetActive(true);
    effect->SetActive(false);
    newobj->SetActive(false);
    card->SetActive(false);
    cardfragment->SetActive(false);
    back->SetActive(true);
    object.localScale = flat;
    constexpr float above = 640;
    turning->anchoredPosition = *place + Vector2{0, above};

    TweenPtr drop = Animate::Move(object, *place, 0.32f);
    drop->SetEase(Ease::InQuad);
    fall = Tween::Sequence(turning.Get());
    fall->AppendInterval(delay)->Append(drop)->Append(Turned(object, edge))->AppendCallback([this] {
        Turn();
    });
    fall->Append(Turned(object, flat));
    if (pieces.num <= 0) return;
    fall->AppendInterval(0.5f)->Append(Turned(object, edge))->AppendCallback([this] { ShowPieces(); });
    fall->Append(Turned(object, flat));
}

void DrawnCard::Turn() {
    const int rarity = NewCardPackageConfig::Instance->Get(id)->Rarity;
    back->SetActive(false);
    card->SetActive(true);
    newobj->SetActive(isNew);
    effect->SetActive(rarity >= epic);
    if (rarity < epic) return;
    Root()->SetSiblingIndex(0);  // so that its light is behind the other cards
    effect->color = UIUtils::GetGameItemColor(rarity);
    Animate::Pop(*effect.Object(), 0.4f);
    if (rarity >= legendCard) AudioClipManager::PlayEffectSound("UI/starLevelUp");
}

void DrawnCard::ShowPieces() {
    card->SetActive(false);
    cardfragment->SetActive(true);
}

void DrawnCard::Land() {
    if (fall) fall->Kill();
    SetActive(true);
    turning->anchoredPosition = *place;
    turning.Object()->localScale = flat;
    Turn();
    if (pieces.num > 0) ShowPieces();
}

}  // namespace vobrk
