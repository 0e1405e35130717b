#include "game/hud/follow/UIFollowObjPlayer.h"

#include "game/account/UserDataManager.h"
#include "game/protocol/messages/FriendMessages.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;
using Event = EventName::GameEvent;

namespace {

TEST_F(HudTest, MatesBearTheirNamesButForARescue) {
    PropertyHolder& mate = *Join(2, "Ann");
    EXPECT_TRUE(IsShown("Ann"));
    Tell(Event::OnBeginBeSaved, mate.index, LockvaneManager::Time(), FP(3));
    Frames(0.1);
    EXPECT_FALSE(IsShown("Ann"));  // the team's list says that she is offline as well
    Tell(Event::OnStopBeSaved, mate.index);
    Frames(0.1);
    EXPECT_TRUE(IsShown("Ann"));

    C2S_Chat line;
    line.id = mate.owner->id;
    line.content = "love/abcdefg";
    NetSystemManager::OnEvent(EventCode::ReceiveServerData, NetSystemManager::GetProtocolBytes(line), 0);
    EXPECT_EQ(UserDataManager::Instance()->loveChat[mate.Owner()->name], "abcde");
}

}  // namespace
