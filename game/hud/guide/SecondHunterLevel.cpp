// The first promotion, on the hunter's road.
#include "engine/base/Routine.h"
#include "game/hud/guide/GuideNotification.h"
#include "game/panels/rank/HuntingNotification.h"
#include "game/panels/rank/PromotionNotification.h"

namespace vobrk {

namespace {

Routine SecondHunterLevelCoroutine(GuideNotification& guide, std::vector<int>) {
    guide.ShowClickMask();
    guide.OfferSkip();
    co_await Seconds(0.5);
    co_await guide.Open("HuntingNotification");
    UIPanelManager::GetPanel<HuntingNotification>()->OnClickTask(1);
    co_await guide.Meet("PromotionNotification");
    guide.heightLightObjList = {UIPanelManager::GetPanel<PromotionNotification>()->upgrade.Object()};
    co_await guide.ShowEffectHeightLightCoroutine(2, "hunterGuide_027", true);
    if (auto* promotion = UIPanelManager::GetPanel<PromotionNotification>()) {
        promotion->GuideClickUpgradeBtn();
        promotion->HidePanel();
    }
}

const GuideScript registered(GuideScript::SecondHunterLevel, &SecondHunterLevelCoroutine);

}  // namespace

}  // namespace vobrk
