#include "game/account/Entry.h"

#include <numeric>

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Prices.h"
#include "game/config/Modes.h"
#include "game/config/RunKind.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIUtils.h"

namespace vobrk::Utils {

namespace {

// `gameConfig` names the chapter. Any other map costs as much as the first chapter that costs vitality.
bool HasVitality(const std::string& gameConfig) {
    const int chapter = gameConfig == "2" ? 2 : gameConfig == "3" ? 3 : 1;
    const std::vector<int> costs = RunKind{GameType::LongMap, chapter}.Vitality();
    const int cost = std::accumulate(costs.begin(), costs.end(), 0);
    if (UserDataManager::Instance()->strengthDataManager.curStrength >= cost) return true;
    const std::string text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("VitalityNotEnough", 0);
    Toast(text, cost);
    return false;
}

// Whether the player has a free entry or can pay the price.
bool CanPay(const char* affixation) {
    const AffixationConfigRow& row = *AffixationConfig::Instance->Get(affixation);
    if (row.FreeEnterNum == -1 || UserDataManager::Instance()->FreeEntries(affixation) > 0) return true;
    for (size_t i = 0; i < row.PayType.size(); i++) {
        if (!UIUtils::ShowToastIfEnoughToBuy(row.PayType[i], row.PayNum.at(i))) return false;
    }
    return true;
}

}  // namespace

bool CheckCanEnterGame(int gameType, const std::string& gameConfig, bool isJoinOther) {
    if (gameType == GameType::LongMap) return gameConfig.empty() || HasVitality(gameConfig);
    if (gameType == GameType::SZBattle && isJoinOther) return true;
    const char* affixation = InfoOf(gameType).affixation;
    return !*affixation || CanPay(affixation);
}

std::string EntryPanel(int gameType, int difficulty) {
    constexpr int OfChapters = 3;  // each chapter has its own difficulties then
    if (gameType == 0) return "";
    if (const char* panel = InfoOf(gameType).entryPanel) return panel;
    return difficulty == OfChapters ? "GameRoomMapLevelNotification" : "LongMapEnterNotificaion";
}

void AskForEchoDream() { Send(C2S_EchoDream()); }

bool lobbyTypeShow() {
    return SceneName::IsLobby() && UserDataManager::Instance()->uiShowType == AccountData::UIShowType::OnlyUI;
}

bool IsSwitchedOn(const std::string& setting) {
    const auto* row = BaseSettingConfig::Instance->TryGet(setting);
    return row && row->Value1 == 1;
}

}  // namespace vobrk::Utils
