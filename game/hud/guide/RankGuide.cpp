#include "game/hud/guide/RankGuide.h"

#include <map>

#include "engine/base/Routine.h"
#include "engine/base/Text.h"
#include "game/account/Town.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/hud/guide/GuideTargets.h"
#include "game/hud/town/UIGameLobby2.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/panels/lobby/NewLobbyUINotification.h"

namespace vobrk {

namespace {

constexpr const char* Rewards = "NewOpenGetItemsNotification";

std::map<UnlockItem, RankGuide::Play>& Guides() {
    static std::map<UnlockItem, RankGuide::Play> all;
    return all;
}

Routine ShowRewards(GuideNotification& guide) {
    co_await guide.UntilClosed(Rewards);
    co_await Seconds(0.5);
}

Routine Introduce(GuideNotification& guide, RankGuide::Play play, std::shared_ptr<bool> isEnough) {
    if (*isEnough) co_return;
    guide.ShowClickMask();
    guide.OfferSkip([=] { *isEnough = true; });
    guide.scope.Halt();
    co_await [] { return MyLockvaneManager::play->IsServerGameStart; };
    co_await OpenTownMenu(guide);
    TownMenu().UpdateUnlockItem();
    if (auto* town = UIPanelManager::GetPanel<UIGameLobby2>()) town->UpdateUnlockItem();
    co_await Seconds(0.1);
    co_await play(guide);
}

// Other offers that belong to a rank come by themselves.
Routine Offer(GuideNotification& guide) {
    co_await guide.UntilFree();
    UIPanelManager::ShowPanel("NewFirstRechargeLoginPushNotification");
}
Routine AskForRating(GuideNotification& guide) {
    co_await guide.UntilFree();
    UIPanelManager::ShowPanel("GoodAppraiseNotification", true);
}

void LevelUpHunterEnd(GuideNotification& guide, int rank) {
    const UserDataManager& user = *UserDataManager::Instance();
    if (rank == 2) guide.Play([&guide] { return Offer(guide); });
    if ((rank == 5 || rank == 8) && !user.IsAppraise && user.isTapAppid)
        guide.Play([&guide] { return AskForRating(guide); });
}

void Report(const S2C_LevelUpHunter& reply) {
    if (reply.curHunterLevel == 2) SDKEventManager::SendSDKEvent4xx(44009, "1");
    if (reply.curHunterLevel == 10) LogManager::LogEventToServer(40013, {"0", "3"});
    const S2C_OpenBox& box = reply.openBoxData;
    LogManager::LogEventToServer(20006, {"0", "5", std::to_string(box.boxID), Join(box.typeArray, ";"),
                                         Join(box.configArray, ";"), Join(box.numArray, ";")});
    LogManager::LogByMaterialType(box.typeArray, box.numArray, {11, 11, -1, -1});
}

}  // namespace

RankGuide::RankGuide(UnlockItem item, Play play) { Guides()[item] = play; }

RankGuide::Play RankGuide::Find(UnlockItem item) {
    const auto found = Guides().find(item);
    return found == Guides().end() ? nullptr : found->second;
}

void CelebrateRank(GuideNotification& guide, const S2C_LevelUpHunter& reply) {
    for (const char* panel : {"HuntingNotification", "PromotionNotification"})
        UIPanelManager::HidePanel(panel);
    const auto* row = NewHunterConfig::Instance->TryGet(reply.curHunterLevel);
    const std::vector<int> opened = row ? row->UnlockItemConfig : std::vector<int>();
    const bool isTaught = GuideScript::isTeaching && Town::IsHere();
    if (!isTaught) UIUtils::ShowUnlockedItems(opened);
    UIUtils::NewOpenBox(reply.openBoxData);
    UIUtils::MergeAndCallNewOpenBox();
    Report(reply);
    if (!isTaught) return;

    guide.Play([&guide] { return ShowRewards(guide); });
    const auto isEnough = std::make_shared<bool>(false);
    for (int item : opened) {
        if (const auto play = RankGuide::Find(UnlockItem{item}))
            guide.Play([=, &guide] { return Introduce(guide, play, isEnough); });
    }
    LevelUpHunterEnd(guide, reply.curHunterLevel);
}

Routine OpenTownMenu(GuideNotification& guide) {
    if (HasTownMenu()) co_return;
    Town::Instance().OnChangeUI();
    co_await guide.Meet("NewLobbyUINotification");
}

Routine PointAtEntry(GuideNotification& guide, std::string_view head, MenuList list, int entry,
                     std::vector<std::string> texts) {
    guide.scope.Remember("list", [] {
        if (HasTownMenu()) TownMenu().CloseDropList();
    });
    TownMenu().ClickDropBtn(static_cast<int>(list));
    guide.SetHead(0, head);
    guide.heightLightObjList = {TownMenu().GetSecondItemHeighLight(entry)};
    co_await guide.ShowHeightLightCoroutine(0, std::move(texts));
    guide.HideAllTalkItem();
}

Routine Walk(GuideNotification& guide, std::string panel, std::span<const GuideStep> steps) {
    for (const GuideStep& step : steps) {
        SceneObject* target = ElementOf(panel, step.element, step.index);
        if (!target && step.kind != GuideStep::Listen) continue;
        guide.heightLightObjList.clear();
        if (step.kind != GuideStep::Listen) guide.heightLightObjList.push_back(target);
        if (step.kind == GuideStep::Look || step.kind == GuideStep::Point) {
            co_await guide.ShowHeightLightCoroutine(0, step.text, step.kind == GuideStep::Point);
        } else {
            co_await guide.ShowEffectHeightLightCoroutine(0, step.text, step.kind == GuideStep::Mark);
        }
        if (step.isPressed) Press(ElementOf(panel, step.element, step.index));
        if (step.report) LogManager::LogEventToServer(step.report, {"0", step.value});
    }
}

}  // namespace vobrk
