// Marks of modes that can be entered free of charge or with a ticket that the account has.
#include <algorithm>

#include "game/account/money/Money.h"
#include "game/account/reddots/Waiting.h"
#include "game/config/RankConditions.h"
#include "game/config/tables/EchoDream.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Settings.h"

namespace vobrk {

namespace {

using namespace Waiting;

bool HasTicket(const char* mode) {
    const auto* row = AffixationConfig::Instance->TryGet(mode);
    return row && !row->PayType.empty() && Utils::GetMoneyNum(row->PayType[0]) > 0;
}

// A player who has passed every layer has no use for a ticket.
bool CanDream() {
    const auto& levels = User().processDataDic;
    const auto passed = levels.find(RankProgress::dreamLayers);
    const auto layers = EchoDreamNodeConfig::Instance->rowList().size() - 1;
    const bool isDone = passed != levels.end() && static_cast<size_t>(passed->second) >= layers;
    return IsUnlocked(UnlockItem::EchoDream) && HasTicket("EchoDream") && !isDone;
}

// Whether an event with a mode of its own is on. `page` is its page of the hub.
bool IsEventNow(int page) {
    const auto& event = *BaseSettingConfig::Instance->Get("ActiveActivityIsOpen");
    return event.Value1 != 0 && std::ranges::count(event.Value3, page) > 0;
}

bool CanEnterSideBattle() {
    return IsEventNow(29) && (HasTicket("SZBattle") || User().GoToSZBattleNum() > 0);
}

bool CanEnterDrama() {
    return IsEventNow(10) && IsUnlocked(UnlockItem::PhantomTheaterMap) && User().GotoDreamDramaNum() > 0;
}

bool HasFreeSideBattle() {
    const auto* row = AffixationConfig::Instance->TryGet("SZBattle");
    return IsEventNow(29) && row && row->FreeEnterNum != -1 && User().GoToSZBattleNum() >= 1;
}

const RedDotCondition registered[] = {
    {"AnniversaryActivity", &HasFreeSideBattle},
    {"EchoDreamAffixation", &CanDream},
    {"SkyBattleAffixation",
     [] { return IsUnlocked(UnlockItem::SkyBattle) && User().GotoSkyBattleNum() > 0; }},
    {"TowerAffixation", [] { return false; }},
    {"DeepDarkAffixation", [] { return false; }},
    {"IDBAffixation", [] { return false; }},
    {"ActivityGamePlayAffixation", &CanEnterSideBattle},
    {"SZBattleAffixation", &CanEnterSideBattle},
    {"DreamDramaAffixation", &CanEnterDrama},
};

}  // namespace

}  // namespace vobrk
