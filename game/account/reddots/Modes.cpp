// Marks of modes that can be entered for nothing, or with a ticket that is there.
#include "game/config/tables/Modes.h"
#include "game/account/money/Money.h"
#include "game/account/reddots/Waiting.h"
#include "game/config/tables/Settings.h"

namespace vobrk {

namespace {

using namespace Waiting;

bool HasTicket(const char* mode) {
    const auto* row = AffixationConfig::Instance->TryGet(mode);
    return row && !row->PayType.empty() && Utils::GetMoneyNum(row->PayType[0]) > 0;
}

bool CanEnterSideBattle() {
    const bool isOpen = BaseSettingConfig::Instance->Get("ActiveActivityIsOpen")->Value1 != 0;
    return isOpen && (HasTicket("SZBattle") || User().GoToSZBattleNum() > 0);
}

bool HasFreeSideBattle() {
    const auto* row = AffixationConfig::Instance->TryGet("SZBattle");
    return row && row->FreeEnterNum != -1 && User().GoToSZBattleNum() >= 1;
}

const RedDotCondition conditions[] = {
    {"AnniversaryActivity", &HasFreeSideBattle},
    {"EchoDreamAffixation", [] { return IsUnlocked(UnlockItem::EchoDream) && HasTicket("EchoDream"); }},
    {"SkyBattleAffixation",
     [] { return IsUnlocked(UnlockItem::SkyBattle) && User().GotoSkyBattleNum() > 0; }},
    {"TowerAffixation", [] { return false; }},
    {"DeepDarkAffixation", [] { return false; }},
    {"IDBAffixation", [] { return false; }},
    {"ActivityGamePlayAffixation", &CanEnterSideBattle},
    {"SZBattleAffixation", &CanEnterSideBattle},
};

}  // namespace

}  // namespace vobrk
