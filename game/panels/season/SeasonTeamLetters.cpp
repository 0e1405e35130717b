#include "engine/ui/RecyclingRows.h"
#include "game/account/UserDataManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/season/SeasonTeamFaces.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"
#include "game/words/Marks.h"

// Inviting friends into a season's team, and answering invitations and applications.
namespace vobrk {

namespace {

class SeasonTeamInviteFriendNotification : public BaseUIPanel {
public:
    struct FriendItem : Elements {
        Group<TeamFace> face{*this, "face"};
        EL(Button, inviteBtn);
        EL(Box, alreadyInviteTips);
    };
    RecyclingRows<FriendItem> scrollView{*this, "scrollView", "FriendItem"};
    EL(Label, noFriendsInviteTips);
    EL(Button, closeBtn);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        OnReply<S2C_SeasonTeamInviteInfo>([this](const S2C_SeasonTeamInviteInfo& reply) {
            if (reply.rtCode != ApiMessage::Success) return;
            friends = reply;
            UpdateView();
        });
        OnReply<S2C_SeasonTeamInfo>([this](const S2C_SeasonTeamInfo& reply) {
            if (reply.rtCode == ApiMessage::Success) Hide();
        });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        friends = {};
        UpdateView();
        noFriendsInviteTips->SetActive(false);
        Send(C2S_SeasonTeamInviteInfo());
    }
    void UpdateByReconnect() override { OnShow(); }

private:
    void UpdateView() {
        noFriendsInviteTips->SetActive(friends.playerNickNameArray.empty());
        scrollView.Fill(static_cast<int>(friends.playerNickNameArray.size()),
                        [this](FriendItem& item, int index) {
                            const auto place = static_cast<size_t>(index);
                            const std::string name = friends.playerNickNameArray[place];
                            item.face->Show({name, std::to_string(PartOf(friends.headFrameArray, place)),
                                             std::to_string(PartOf(friends.headIconArray, place))});
                            const bool isInvited = PartOf(friends.inviteState, place) == 1;
                            item.inviteBtn->SetActive(!isInvited);
                            item.alreadyInviteTips->SetActive(isInvited);
                            item.inviteBtn->SetClick([name] { Invite(name); });
                        });
    }
    static void Invite(const std::string& name) {
        C2S_InviteFriendIntoSeasonTeam request;
        request.playerNickName = name;
        Send(request);
        Send(C2S_SeasonTeamInviteInfo());
    }

    S2C_SeasonTeamInviteInfo friends;
};

const PanelClass<SeasonTeamInviteFriendNotification> inviting;

// For leaders the players who want to join; for players without a team the teams that invite them.
class SeasonTeamMessageNotification : public BaseUIPanel {
public:
    struct MessageItem : Elements {
        EL(Label, playerName);
        EL(Label, applyMessage);
        EL(Label, inviteMessage);
        EL(Label, teamName);
        EL(Button, agreeBtn);
        EL(Button, disagreeBtn);
    };
    RecyclingRows<MessageItem> scrollView{*this, "scrollView", "MessageItem"};
    EL(Label, noMessageTips);
    EL(Button, closeBtn);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        OnReply<S2C_SeasonTeamMessage>([this](const S2C_SeasonTeamMessage& reply) {
            if (reply.rtCode != ApiMessage::Success && reply.rtCode != ApiMessage::IsInOtherTeam) return;
            messages = reply;
            UpdateView();
        });
        OnReply<S2C_SeasonTeamInfo>([this](const S2C_SeasonTeamInfo& reply) {
            if (reply.rtCode != ApiMessage::Success) return;
            Send(C2S_SeasonTeamMessage());
            Hide();
        });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        messages = {};
        UpdateView();
        noMessageTips->SetActive(false);
        Send(C2S_SeasonTeamMessage());
    }
    void UpdateByReconnect() override { OnShow(); }

private:
    void UpdateView() {
        noMessageTips->SetActive(messages.playerNameArray.empty());
        noMessageTips->text =
            Utils::GetTranslationSafely(User().isHaveTeam ? "还没有玩家申请加入你的远征队，过会再来看看吧~"
                                                          : "暂无邀请消息，先去远征队大厅看看吧！");
        scrollView.Fill(static_cast<int>(messages.playerNameArray.size()), [this](MessageItem& item,
                                                                                  int index) {
            const auto place = static_cast<size_t>(index);
            const bool asks = User().isHaveTeam;
            item.playerName->text = UserDataManager::SpecialAppearance_NickName(
                PartOf(messages.playerHeadFrameArray, place), WithoutMarks(messages.playerNameArray[place]));
            item.applyMessage->SetActive(asks);
            item.inviteMessage->SetActive(!asks);
            item.teamName->SetActive(!asks);
            item.teamName->text = WithoutMarks(PartOf(messages.teamNameArray, place));
            for (auto [button, isWelcome] :
                 {std::pair{item.agreeBtn.Get(), true}, {item.disagreeBtn.Get(), false}})
                button->SetClick([asks, isWelcome = isWelcome, team = PartOf(messages.teamIDArray, place),
                                  player = PartOf(messages.playerUidArray, place)] {
                    C2S_SeasonAgreeJoinTeam answer;
                    answer.teamID = asks ? User().seasonAdventureData.teamInfo.teamID : team;
                    if (asks) answer.playerUid = player;
                    answer.isAgree = isWelcome;
                    Send(answer);
                });
        });
    }

    S2C_SeasonTeamMessage messages;
};

const PanelClass<SeasonTeamMessageNotification> answering;

}  // namespace

}  // namespace vobrk
