#include "game/hud/cards/CardPlace.h"

#include <algorithm>

#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/TextUtils.h"
#include "game/hud/SendOnce.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

// The simulation identifies a card by its place. So nothing is sent while another command is under way, which
// may change the places.
void Throw(const PropertyHolder& holder, const std::shared_ptr<const BaseCard>& card) {
    const auto& cards = holder.equipmentManager->pickUpCardList;
    const auto place = std::ranges::find(cards, card);
    if (place != cards.end())
        SendOnce(InputManager::GetThrowCardOtherMessage(static_cast<int>(place - cards.begin())));
}

}  // namespace

std::vector<CardItemData> CardItemData::Of(const PropertyHolder& holder, int free) {
    std::vector<CardItemData> places(free);
    const EquipmentManager& pack = *holder.equipmentManager;
    for (auto* cards : {&pack.baseCardList, &pack.rewardCardList}) {
        for (auto& card : *cards) places.push_back({card, true, Kept});
    }
    for (auto& card : pack.pickUpCardList) places.push_back({card, card->row->IsLock, Found});
    for (int i = pack.PickUpCardNum(); i < pack.PickUpCardMaxNum(); i++)
        places.push_back({nullptr, false, Found});
    return places;
}

void CardPlace::Show(const CardItemData& data, TipsPosition tips) {
    const CardConfigRow* row = data.card ? data.card->row : nullptr;
    for (Widget* part : {static_cast<Widget*>(bgImage.Get()), static_cast<Widget*>(iconImage.Get())})
        part->SetActive(row);
    emptyImage->SetActive(!row && data.type != CardItemData::Unused);
    lockImageObj->SetActive(data.isLock);
    cardLevel->SetActive(row && !row->CardLevelSpritePath.empty());
    iconImage->SetDrag({});
    if (row) {
        iconImage->SetSprite(row->Icon);
        bgImage->SetSprite("Panels/slot_" + std::to_string(row->CardRarity));
        cardLevel->SetSprite(row->CardLevelSpritePath);
        SetClick([] {});
        return;
    }
    const bool isFound = data.type == CardItemData::Found;
    emptyImage->SetSprite(isFound ? "Signs/plus" : "Signs/trophy");
    SetClick([this, tips, isFound] {
        if (!emptyImage->Owner()->IsActiveSelf()) return;
        UIPanelManager::ShowTips(Root(), Utils::GetTranslationSafely("提示"),
                                 Utils::GetTranslationSafely(isFound ? "拾起卡牌说明" : "成就卡牌说明"), tips,
                                 TipsAlign::Left, TipsCloseType::ClickOutSideClose);
    });
}

void CardPlace::LetThrow(const PropertyHolder& holder, const CardItemData& data,
                         std::function<void()> onBegin, std::function<bool(Vector2 place)> isAway,
                         std::function<void()> onEnd) {
    if (!data.card || data.isLock) return;
    iconImage->SetDrag({.begin = std::move(onBegin),
                        .move = isAway,
                        .end =
                            [holder = Ref(&holder), card = data.card, isAway, onEnd](Vector2 place) {
                                if (holder && isAway(place)) Throw(*holder, card);
                                onEnd();
                            },
                        .cancel = onEnd});
}

}  // namespace vobrk
