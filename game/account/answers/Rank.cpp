#include "game/account/answers/Rank.h"

#include <algorithm>
#include <utility>

#include "game/account/TimeTexts.h"
#include "game/account/Town.h"
#include "game/account/UnlockedItems.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Tasks.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

void MarkRank() {
    Mark("LobbyUI_PlayerLevel");
    Raise(EventName::RedImageEvent::NewHunter);
}

namespace {

std::vector<int> OpenedBy(int rank) {
    const auto* row = NewHunterConfig::Instance->TryGet(rank);
    return row ? row->UnlockItemConfig : std::vector<int>();
}

void Unlock(UserDataManager& user, const std::vector<int>& items) {
    for (int item : items) user.unlockItemSet.insert(static_cast<UnlockItem>(item));
    // The astrolabe comes with its first slot.
    if (user.unlockItemSet.contains(UnlockItem::FactorNpc))
        user.astrolabeLevel = std::max(user.astrolabeLevel, 1);
}

void LevelUp(UserDataManager& user, const S2C_LevelUpHunter& reply) {
    const int rank = reply.curHunterLevel;
    user.isRefresh = true;
    user.hunterLevel = rank;
    Unlock(user, OpenedBy(rank));
    LogManager::LogEventToServer(30002, {"0", std::to_string(rank)});
    ShowRank(reply);
    MarkRank();
    Raise(EventName::GameEvent::OnHunterLevelUp);
    Mark("LobbyUI_GiftPack");
    if (rank > 4) Send(C2S_Smashegg());
    if (rank < 1 || rank > 8 || !UIUtils::NewCheckDayTime(user.createAccountTime, 0)) return;
    const std::string hero = user.userChooseHero;
    SDKEventManager::InitSDKEventData(Text("C00{0}", rank),
                                      {{"SummonStoneNum", std::to_string(user.newYearMoney)},
                                       {"SummonCardNum", std::to_string(user.totalRandomCardNum)},
                                       {"StarNum", std::to_string(user.starNum)},
                                       {"RoleLevel", std::to_string(user.GetRoleLevel(hero))},
                                       {"RoleName", hero}});
}

void WearAchievement(UserDataManager& user, int id) {
    if (const auto* worn = std::exchange(user.curWearAchievementRow, nullptr)) {
        auto record = user.achievementDataDic.find(worn->ID);
        if (record != user.achievementDataDic.end()) record->second.isWear = false;
        Town::Instance().DropCard(worn->CardConfig);
    }
    const auto* row = AchievementConfig::Instance->TryGet(id);
    if (!row) return;  // 0: it was taken off
    user.curWearAchievementRow = row;
    auto record = user.achievementDataDic.find(id);
    if (record != user.achievementDataDic.end()) record->second.isWear = true;
    Town::Instance().CarryCard(row->CardConfig);
}

void HearRank() {
    OnAny<S2C_LevelUpHunter>([](auto& user, auto& reply) {
        if (reply.rtCode == ApiMessage::ServerFault) Toast("猎魔之路升级失败");
        if (reply.rtCode == ApiMessage::Success) LevelUp(user, reply);
    });
    OnSuccess<S2C_ReceivePlayerLevelItem>([](auto& user, auto& reply) {
        if (user.unopenPlayerLevelItemSet.erase(reply.playerLevelId) > 0) return Mark("LobbyUI_PlayerLevel");
        Log::Error("unopenPlayerLevelItemSet不存在 {0}", reply.playerLevelId);
    });
    OnAny<S2C_WearAchievement>([](auto& user, auto& reply) {
        if (reply.rtCode != ApiMessage::Success) return WarnOf(reply.rtCode);
        WearAchievement(user, reply.wearAchievementId);
    });
    OnSuccess<S2C_OpenAchievementTreasure>([](auto& user, auto& reply) {
        const int id = reply.wearAchievementId, group = id / 10000 - 1;
        const bool wasOpen = std::exchange(user.GetAchievementData(id).isOpenTreasure, true);
        if (!wasOpen && group >= 0 && group < std::ssize(user.achievementDataRedImageList))
            user.achievementDataRedImageList[group]--;
        Mark("LobbyUI_Achievement");
        Raise(EventName::RedImageEvent::Achievement);
    });
}

const Hearer registered(&HearRank);

}  // namespace

void ShowRank(const S2C_LevelUpHunter& reply) {
    constexpr const char* guides = "GuideNotification";
    if (PanelInfo::All().contains(guides)) return UIPanelManager::ShowPanel(guides, reply);
    UIPanelManager::HidePanel("PromotionNotification");
    UIUtils::ShowUnlockedItems(OpenedBy(reply.curHunterLevel));
    UIUtils::NewOpenBox(reply.openBoxData);
    UIUtils::MergeAndCallNewOpenBox();
}

}  // namespace vobrk::Answers
