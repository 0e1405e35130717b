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

bool IsEventOpen() { return BaseSettingConfig::Instance->Get("ActiveActivityIsOpen")->Value1 != 0; }

bool CanEnterSideBattle() { return IsEventOpen() && (HasTicket("SZBattle") || User().GoToSZBattleNum() > 0); }

// Its entries are there all the time.
bool HasFreeSideBattle() {
    const auto* row = AffixationConfig::Instance->TryGet("SZBattle");
    return IsEventOpen() && row && row->FreeEnterNum != -1 && User().GoToSZBattleNum() >= 1;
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
