#include "game/hud/summer/SummerCards.h"

#include "engine/base/Kinds.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/DreamRewards.h"
#include "game/level/shops/SlotShop.h"
#include "game/ui/UIColors.h"
#include "game/view/panels/GameItems.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SummerCards> registered;
}

void SummerCards::Awake() {
    FadingPage::Awake();
    AddListener(EventName::GameEvent::OnGameEventOnOpenCardChooseDDSView, Listener<>([this] { Choose(-1); }));
    chooseBtn->text = Utils::GetTranslationSafely("确认选择");
    chooseBtn->SetClick([this] {
        InputManager::Send(InputManager::GetGameDreamDramaSummerOtherMessage(
            SlotShop::SelectCard, std::to_string(cardChooseIndex)));
        Leave();
    });
}

void SummerCards::OnShow() {
    FadingPage::OnShow();
    const int player = PropertyManager::Instance()->localPlayer->index;
    cardTypeItem.Fill(dreamRewards->holderRewardDic[player],
                      [this](CardTypeItem& item, const SelectRewardItemData& card, int index) {
                          UIUtils::SetGameUIItem(card.type, card.config,
                                                 {.itemImage = item.typeIcon.Get(),
                                                  .rarityImage = item.btn.Get(),
                                                  .nameText = item.typeText.Get(),
                                                  .introduceText = item.descText.Get(),
                                                  .raritySpritePath = "Panels/card_"});
                          item.btn->SetClick([this, index] { Choose(index); });
                      });
    Choose(-1);
}

void SummerCards::Choose(int index) {
    cardChooseIndex = index;
    for (int i = 0; i < cardTypeItem.Count(); i++) {
        const float size = i == index ? 1.08f : 1;
        Animate::Scale(*cardTypeItem[i].Root(), {size, size}, 0.3f);
        Animate::Fade(*cardTypeItem[i].selectImage.Object(), i == index, 0.3f);
    }
    Utils::SetUsable(*chooseBtn, index >= 0);
}

}  // namespace vobrk
