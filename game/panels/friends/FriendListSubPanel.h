#pragma once
#include <set>

#include "engine/ui/RecyclingRows.h"
#include "game/online/Room.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

struct S2C_DeleteFriend;
struct S2C_SeasonTeammateListInfo;

// The list of friends, which shows whether they are online. A player in a gathering room can invite them into
// it. The town and the HUD of a room have one list each.
class FriendListSubPanel : public BaseSubPanel {
protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;
    void UpdateByReconnect() override {
        if (types.Selected() == SeasonTeammates) Choose(SeasonTeammates);
    }

private:
    struct FriendItem : Elements {
        EL(Image, friendHeadIconImage);  // shows or hides the delete button
        EL(Image, friendHeadIconBgImage);
        EL(Image, detailed);
        EL(Label, friendNameText);  // opens the friend's page
        EL(Box, offlineTextObj);
        EL(Box, onlineTextObj);
        EL(Box, inRoomTextObj);
        EL(Box, playingTextObj);
        EL(Box, matchTextObj);
        EL(Button, friendInviteBtn);
        EL(Image, arrow);
        EL(Button, deletbtn);

        void Show(const FriendInfo& player);
    };
    Numbered<Button> FriendListType{*this, "FriendListType", 2};
    EL(Button, addFriendBtn);
    EL(Button, addFriendTextBtn);
    EL(Box, emptyObj);
    RecyclingRows<FriendItem> scrollViewObj{*this, "scrollViewObj", "FriendItem"};

    enum ShowType { Friends, SeasonTeammates };
    void Choose(int type);
    void ShowList(std::vector<FriendInfo> players);
    void Update(FriendItem& item, const FriendInfo& player);
    void OpenDelete(const std::string& userId);  // empty: closes it
    void AskWhetherToDelete(const FriendInfo& player);
    void AskForStates();

    void OnFriendListUpdate();
    void OndeleteFriend(const S2C_DeleteFriend& reply);
    void OnTeammates(const S2C_SeasonTeammateListInfo& reply);

    Tabs types;
    std::vector<FriendInfo> shown;
    std::string deletable;          // whose row shows the delete button
    std::set<std::string> invited;  // since the list was opened
};

}  // namespace vobrk
