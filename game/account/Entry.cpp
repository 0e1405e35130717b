#include "game/account/Entry.h"

#include <numeric>

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Prices.h"
#include "game/config/GameType.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk::Utils {

namespace {

bool HasVitality() {
    const std::vector<int>& costs = BaseSettingConfig::Instance->Get("CostVitality")->Value3;
    const int cost = std::accumulate(costs.begin(), costs.end(), 0);
    if (UserDataManager::Instance()->strengthDataManager.curStrength >= cost) return true;
    const std::string text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("VitalityNotEnough", 0);
    UIPanelManager::ShowToast(FormatTerm(text, cost));
    return false;
}

// Without a free entry left it costs something.
bool CanPay(const std::string& gameConfig) {
    const AffixationConfigRow& row = *AffixationConfig::Instance->Get(gameConfig);
    if (row.FreeEnterNum == -1) return true;
    for (size_t i = 0; i < row.PayType.size(); i++) {
        if (!UIUtils::ShowToastIfEnoughToBuy(row.PayType[i], row.PayNum.at(i))) return false;
    }
    return true;
}

}  // namespace

bool CheckCanEnterGame(int gameType, std::string gameConfig, bool isJoinOther) {
    const UserDataManager& user = *UserDataManager::Instance();
    switch (gameType) {
        case GameType::LongMap:
            return gameConfig.empty() || HasVitality();
        case GameType::SkyBattle:
            return user.GotoSkyBattleNum() > 0 || CanPay(gameConfig);
        case GameType::DreamDrama:
            return user.GotoDreamDramaNum() > 0 || CanPay(gameConfig);
        case GameType::ActivityGamePlay:
            return user.GotoActivitySpecialNum() > 0 || CanPay(gameConfig);
        case GameType::SZBattle:
            if (!gameConfig.empty()) gameConfig.pop_back();  // the side
            return isJoinOther || user.GoToSZBattleNum() > 0 || CanPay(gameConfig);
        case GameType::SeasonAdventure:
            return user.GoToSeasonAdventureNum() > 0 || CanPay(gameConfig);
        default:
            return true;
    }
}

std::string EntryPanel(int gameType, int difficulty) {
    constexpr int OfChapters = 3;  // each chapter has its own difficulties then
    switch (gameType) {
        case 0:
        case GameType::SeasonAdventure:
            return "";
        case GameType::Tower:
            return "TowerNotification";
        case GameType::SkyBattle:
            return "PuppetCityNotificaion";
        case GameType::DreamDrama:
        case GameType::ActivityGamePlay:
            return "ActiveSideNotificaion";
        case GameType::DeepDark:
            return "NewDeepDarkNotification";
        case GameType::SZBattle:
            return "SelectDifficultyNotification";
        case GameType::IDB:
            return "NewIDBBaseNotification";
        default:
            return difficulty == OfChapters ? "GameRoomMapLevelNotification" : "LongMapEnterNotificaion";
    }
}

void AskForEchoDream() { Send(C2S_EchoDream()); }

std::string GetWhyUnlockItemLockStr(const UnlockItemConfigRow& row) {
    if (!row.NOKIntroduce_TxLocalize.empty()) return row.Translate(row.NOKIntroduce_TxLocalize);
    return GetTranslationSafely("未解锁") + row.Translate(row.Name_TxLocalize);
}

bool lobbyTypeShow() {
    return SceneName::IsLobby() && PanelInfo::All().contains("NewLobbyUINotification") &&
           UserDataManager::Instance()->uiShowType == AccountData::UIShowType::OnlyUI;
}

bool IsSwitchedOn(const std::string& setting) {
    const auto* row = BaseSettingConfig::Instance->TryGet(setting);
    return row && row->Value1 == 1;
}

}  // namespace vobrk::Utils
