// Explains, when the player comes to the town, what the account has got in other ways than by a promotion.
#include "engine/base/Routine.h"
#include "engine/world/World.h"
#include "game/account/Progress.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/config/UnlockItem.h"
#include "game/hud/guide/GuideNotification.h"
#include "game/hud/guide/GuideTargets.h"
#include "game/hud/guide/RankGuide.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/panels/lobby/NewLobbyUINotification.h"
#include "game/panels/rank/HuntingNotification.h"
#include "game/panels/rank/PromotionNotification.h"

namespace vobrk {

namespace {

struct Introduction {
    SceneObject* target;
    const char* text;
    bool isCold = false;  // ColdWater speaks, and not Alice
};

Introduction About(UnlockItem item) {
    auto button = [](std::string_view name) { return ElementOf("NewLobbyUINotification", name); };
    switch (item) {
        case UnlockItem::Achievement:
            return {button("achievementBtn"), "成就相关的内容可以找凯特哦"};
        case UnlockItem::CardBox:
            return {button("prepareBtn"), "过来吧，你得到我的认可了", true};
        case UnlockItem::NewHunter:
            return {button("playerLevelBtn"), "HunterGuide001"};
        default:
            return {};
    }
}

// Leads to the next rank, if the account can have it.
Routine Promote(GuideNotification& guide) {
    co_await guide.Open("HuntingNotification");
    UIPanelManager::GetPanel<HuntingNotification>()->OnClickTask(UserDataManager::Instance()->hunterLevel);
    co_await guide.Meet("PromotionNotification");
    auto* promotion = UIPanelManager::GetPanel<PromotionNotification>();
    guide.heightLightObjList = {promotion->upgrade.Object()};
    co_await guide.ShowEffectHeightLightCoroutine(1, "hunterGuide_005", true);
    promotion->GuideClickUpgradeBtn();
    SDKEventManager::SendSDKEvent4xx(44001, "1");
}

Routine UnlockItemCorouine(GuideNotification& guide, std::vector<int> typeArray) {
    co_await guide.UntilFree();
    guide.ShowClickMask();
    guide.OfferSkip();
    guide.scope.Halt();
    co_await [] { return MyLockvaneManager::play->IsServerGameStart; };
    co_await OpenTownMenu(guide);
    for (int item : typeArray) {
        const Introduction about = About(UnlockItem{item});
        if (!about.target) {
            Log::Error("没有{0}的UnlockItem引导", item);
            continue;
        }
        guide.SetHead(
            0, about.isCold ? "GuideNotification/headBig_ColdWater" : "GuideNotification/headBig_Alice");
        guide.heightLightObjList = {about.target};
        co_await guide.ShowHeightLightCoroutine(0, about.text);
    }
    if (UIUtils::IsCanLevelUpHunterLevel()) co_await Promote(guide);
}

const GuideScript registered(GuideScript::UnlockedItems, &UnlockItemCorouine);

}  // namespace

}  // namespace vobrk
