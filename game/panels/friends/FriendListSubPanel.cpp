#include "game/panels/friends/FriendListSubPanel.h"

#include <algorithm>

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/Profile.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/Confirm.h"
#include "game/ui/goods/HeadIconUtil.h"
#include "game/words/Marks.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<FriendListSubPanel> registered;

bool CanInvite(const FriendInfo& player) {
    const RoomState& run = *RoomCustomDataManager::Instance();
    const bool isGathering = UserDataManager::Instance()->state() == UserState::inRoom;
    if (!isGathering || run.matchingTime != -1) return false;
    const auto state = static_cast<UserState>(player.State);
    if (state == UserState::online) return true;
    const Room* room = QuillonNetwork::room();
    return state == UserState::inRoom && room && room->Name != player.Room &&
           run.gameType != GameType::DeepDark;
}

}  // namespace

void FriendListSubPanel::Awake() {
    BaseSubPanel::Awake();
    for (Button* button : {addFriendBtn.Get(), addFriendTextBtn.Get()})
        button->SetClick([] { UIPanelManager::ShowPanel("AddFriendNotification"); });
    types.SetButtons({&FriendListType[Friends], &FriendListType[SeasonTeammates]});
    types.onSelect = [this](int type) { Choose(type); };
    types.ShowSelected(Friends);
    AddListener(EventName::UserDataEvent::OnFriendListUpdate,
                On(this, &FriendListSubPanel::OnFriendListUpdate));
    OnReply<S2C_DeleteFriend>([this](const S2C_DeleteFriend& reply) { OndeleteFriend(reply); });
    OnReply<S2C_SeasonTeammateListInfo>(
        [this](const S2C_SeasonTeammateListInfo& reply) { OnTeammates(reply); });
}

void FriendListSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    invited.clear();
    Choose(types.Selected());
}

void FriendListSubPanel::OnHide() {
    deletable.clear();
    UserDataManager::IsNeedFindFriend = false;
}

void FriendListSubPanel::Choose(int type) {
    deletable.clear();
    AskForStates();
    if (type == Friends) return ShowList(QuillonNetwork::Friends);
    ShowList({});
    C2S_SeasonTeammateListInfo request;
    Send(request);
}

// The list isn't updated while a delete button is shown, or the rows could move under the finger.
void FriendListSubPanel::AskForStates() {
    UserDataManager::IsNeedFindFriend = IsShow() && types.Selected() == Friends && deletable.empty();
}

void FriendListSubPanel::OnFriendListUpdate() {
    if (types.Selected() == Friends) ShowList(QuillonNetwork::Friends);
}

void FriendListSubPanel::OnTeammates(const S2C_SeasonTeammateListInfo& reply) {
    if (reply.rtCode != ApiMessage::Success || types.Selected() != SeasonTeammates) return;
    const size_t count = std::min({reply.playerNickNameArray.size(), reply.playerUserIdArray.size(),
                                   reply.headIconArray.size(), reply.headFrameArray.size(),
                                   reply.playerState.size(), reply.playerRoomName.size()});
    std::vector<FriendInfo> teammates;
    for (size_t i = 0; i < count; i++) {
        teammates.push_back({reply.playerUserIdArray[i], reply.playerNickNameArray[i], reply.playerState[i],
                             reply.playerRoomName[i], reply.headIconArray[i], reply.headFrameArray[i]});
    }
    ShowList(std::move(teammates));
}

// --- Rows

void FriendListSubPanel::ShowList(std::vector<FriendInfo> players) {
    shown = std::move(players);
    emptyObj->SetActive(shown.empty());
    emptyObj->text = Utils::GetTranslationSafely(types.Selected() == Friends ? "还没有好友" : "还没有队友");
    scrollViewObj.Fill(static_cast<int>(shown.size()),
                       [this](FriendItem& item, int index) { Update(item, shown.at(index)); });
}

void FriendListSubPanel::FriendItem::Show(const FriendInfo& player) {
    friendNameText->text =
        UserDataManager::SpecialAppearance_NickName(player.PlayerheadFrame, WithoutMarks(player.Name));
    const auto* head = PlayerHeadConfig::Instance->TryGet(player.Playerhead);
    friendHeadIconImage->SetSprite(head ? head->SpritePath : "");
    UIUtils::SetPlayerHeadFrameNew(*friendHeadIconBgImage, player.PlayerheadFrame);
    Box* states[] = {offlineTextObj.Get(), onlineTextObj.Get(), inRoomTextObj.Get(), playingTextObj.Get(),
                     matchTextObj.Get()};  // in the order of UserState
    for (int i = 0; i < std::ssize(states); i++) states[i]->SetActive(i == player.State);
}

void FriendListSubPanel::Update(FriendItem& item, const FriendInfo& player) {
    item.Show(player);
    item.friendNameText->SetClick(
        [userId = player.UserId] { UIPanelManager::ShowPanel("CheckCharacterNotification", userId); });
    const bool isInvited = invited.contains(player.UserId);
    item.friendInviteBtn->SetActive(CanInvite(player));
    item.friendInviteBtn->text = Utils::GetTranslationSafely(isInvited ? "已邀请" : "邀请");
    Utils::SetUsable(*item.friendInviteBtn, !isInvited);
    item.friendInviteBtn->SetClick([this, &item, player] {
        QuillonNetwork::InviteUser(player.UserId, RoomCustomDataManager::Instance()->gameType);
        invited.insert(player.UserId);
        Update(item, player);
    });

    const bool isFriend = types.Selected() == Friends, isDeletable = isFriend && player.UserId == deletable;
    item.detailed->SetActive(isFriend);
    item.detailed->SetSprite(isDeletable ? "CommonUI/friendSettingIcon_on"
                                         : "CommonUI/friendSettingIcon_off");
    item.arrow->SetActive(isDeletable);
    item.deletbtn->SetActive(isDeletable);
    item.deletbtn->SetClick([this, player] { AskWhetherToDelete(player); });
    item.friendHeadIconImage->SetClick([this, isFriend, userId = player.UserId] {
        if (isFriend) OpenDelete(userId == deletable ? "" : userId);
    });
}

// --- Deleting a friend

void FriendListSubPanel::OpenDelete(const std::string& userId) {
    deletable = userId;
    AskForStates();
    scrollViewObj->RefreshShown();
}

void FriendListSubPanel::AskWhetherToDelete(const FriendInfo& player) {
    const Ref<FriendListSubPanel> self(this);
    auto close = [self] {
        if (self) self->OpenDelete("");
    };
    auto confirm = [close, userId = player.UserId] {
        C2S_DeleteFriend request;
        request.friend_ = userId;
        Send(request);
        close();
    };
    Confirm(Utils::FormatTerm("是否删除好友：{0}", player.Name), confirm, close);
}

void FriendListSubPanel::OndeleteFriend(const S2C_DeleteFriend& reply) {
    const char* term = reply.rtCode == ApiMessage::Success ? "删除好友,{0}" : "删除好友失败,{0}";
    Confirm(Utils::FormatTerm(term, std::string(reply.dgMessage)), {});
}

}  // namespace vobrk
