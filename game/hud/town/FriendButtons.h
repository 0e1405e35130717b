#pragma once
#include "game/panels/friends/FriendListSubPanel.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// How players find each other, in the town and where they gather: the list of friends, and the code of
// somebody's room.
class FriendButtons : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override;
    void OnShow() override;

private:
    EL(Button, friendBtn);
    EL(Button, joinBtn);
    SubPanel<FriendListSubPanel> friendListObj{*this, "friendListObj"};

    void OnFriendBtnClick();
    void OnJoinBtnClick();
};

}  // namespace vobrk
