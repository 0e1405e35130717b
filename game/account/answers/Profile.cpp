#include <algorithm>

#include "engine/base/Log.h"
#include "game/account/Send.h"
#include "game/account/Town.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/MailMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/messages/SystemMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

using Utils::GetTranslationSafely;

// In the menu of the town, if it is open.
void RefreshHead() { UIPanelManager::InvokePanelMethod("NewLobbyUINotification", "GetHeadNFrame"); }

// A dialog would hinder a player who is fighting.
void TellOfFriend(const char* term) {
    SceneName::IsLobby() || SceneName::IsRoomScene() ? Warn(term) : Toast(term);
}

void TellOfRequest(int returnCode) {
    switch (returnCode) {
        case ApiMessage::Success:
            return TellOfFriend("添加好友信息已发送");
        case 4007:
            return TellOfFriend("该玩家不存在");
        case 4008:
            return TellOfFriend("已经是好友");
        case 4009:
            return TellOfFriend("对方当前不在线");
        case 4012:
            return TellOfFriend("不能添加自己为好友");
    }
}

void AskWhetherToBefriend(const S2C_FriendAddTarget& request) {
    if (!SceneName::IsLobby() && !SceneName::IsRoomScene()) return;
    C2S_FriendConfirm answer;
    answer.proposerId = QuillonNetwork::player().UserId;
    answer.proposerName = QuillonNetwork::playerName();
    answer.targetId = request.proposerId;
    answer.targetName = request.proposerName;
    auto say = [answer](bool isWelcome) mutable {
        answer.result = isWelcome;
        Send(answer);
    };
    UINotificationUtil::ShowBaseConfirmNotification(
        GetTranslationSafely("提示"), Utils::FormatTerm("是否添加为好友", request.proposerName),
        [say]() mutable { say(true); }, [say]() mutable { say(false); }, GetTranslationSafely("同意"));
}

// Some titles and achievements come with a card for the town.
void WearTitle(UserDataManager& user, const std::string& title) {
    auto cardOf = [](const std::string& id) {
        const auto* row = PlayerTitleConfig::Instance->TryGet(id);
        return row ? row->WearingGetCardID : std::string();
    };
    Town::Instance().DropCard(cardOf(user.playerTitle));
    if (title.empty()) return;
    user.playerTitle = title;
    Town::Instance().CarryCard(cardOf(title));
}

void TakeBalances(UserDataManager& user, const S2C_RefreshPlayerData& balances) {
    if (std::exchange(user.isRefresh, false)) return;
    for (size_t i = 0; i < std::min(balances.type.size(), balances.Num.size()); i++) {
        Utils::ChangeMaterialNum(balances.type[i], balances.Num[i]);
    }
}

void HearProfile() {
    OnAny<S2C_FriendAdd>([](auto&, auto& reply) { TellOfRequest(reply.rtCode); });
    OnAny<S2C_FriendAddTarget>([](auto&, auto& request) { AskWhetherToBefriend(request); });
    OnAny<S2C_FriendConfirmTarget>([](auto&, auto& answer) {
        TellOfFriend(answer.result ? "添加好友成功" : "对方拒绝了你的好友请求");
        if (answer.result) QuillonNetwork::FindFriends();
    });

    OnAny<S2C_ServerSpeaker>([](auto& user, auto& news) {
        constexpr int mostTimes = 10;
        for (int i = 0; i < std::min(news.time, mostTimes); i++) user.speakerQueue.push_back(news.content);
    });
    OnAny<S2C_MailData>([](auto& user, auto& mail) {
        user.mailDataList.insert(user.mailDataList.begin(), mail);
        Mark("LobbyUI_Mail");
    });
    OnAny<S2C_OpenMailTreasure>([](auto& user, auto& reply) {
        constexpr int taken = 2;
        if (reply.rtCode == ApiMessage::NothingToTake || reply.rtCode == ApiMessage::LetterIsTooOld)
            WarnOf(reply.rtCode);
        if (reply.rtCode != ApiMessage::Success) return;
        auto mail = std::ranges::find(user.mailDataList, reply.mailId, &S2C_MailData::mailId);
        if (mail != user.mailDataList.end()) mail->status = taken;
        Mark("LobbyUI_Mail");
    });

    OnSuccess<S2C_ChangePlayerHead>([](auto& user, auto& reply) {
        user.playerHead = reply.newHead;
        RefreshHead();
    });
    OnSuccess<S2C_ChangePlayerHeadFrame>([](auto& user, auto& reply) {
        user.playerHeadFrame = reply.newHeadFrame;
        RefreshHead();
    });
    OnSuccess<S2C_ChangePlayerEmoji>([](auto& user, auto& reply) { user.playerEmoji = reply.newEmoji; });
    OnSuccess<S2C_MemoirsShareReward>([](auto&, auto& reply) { UIUtils::NewOpenBox(reply.itemData); });
    OnSuccess<S2C_ChangePlayerTitle>([](auto& user, auto& reply) { WearTitle(user, reply.newTitle); });
    OnSuccess<S2C_ChangeName>([](auto& user, auto& reply) {
        LogManager::LogEventToServer(3021, {"0", QuillonNetwork::playerName(), reply.nickname});
        user.Nickname = reply.nickname;
        QuillonNetwork::player().SetNickName(reply.nickname);
        Utils::CostMoneyNum(BaseSettingConfig::Instance->Get("RenameCardType")->Value1, 1);
        UIPanelManager::InvokePanelMethod("NewLobbyUINotification", "GetPlayerName",
                                          {UserDataManager::SpecialAppearance_NickName("", reply.nickname)});
    });
    OnSuccess<S2C_ChangeLobbyUISetting>([](auto& user, auto& reply) {
        if (Town::IsHere()) return;  // the town has changed at once, and may have changed back since
        using enum AccountData::UIShowType;
        user.uiShowType = reply.type == 0 ? OnlyUI : Lobby;
        Raise(EventName::GameEvent::OnChangeUIMode, reply.type == 0);
    });

    OnAny<S2C_UpdateConfig>(
        [](auto&, auto& news) { Log::Info("配置表信息更新 {0}", news.rt ? "True" : "False"); });
    OnAny<S2C_DiamondChange>([](auto& user, auto& balance) { user.diamond = balance.diamond; });
    OnAny<S2C_RefreshPlayerData>([](auto& user, auto& balances) { TakeBalances(user, balances); });
}

const Hearer registered(&HearProfile);

}  // namespace

}  // namespace vobrk::Answers
