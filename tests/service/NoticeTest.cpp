#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "tests/service/OwnService.h"

using namespace vobrk;

namespace {

struct NoticeTest : OwnService {
    // What the player reads in the town within a minute.
    std::string HeardBy(Player& player) {
        player.Tell(C2S_PlaySceneState());
        now += 60'000;
        service->Update();
        return player.Told<S2C_ServerSpeaker>().content;
    }
};

TEST_F(NoticeTest, RunsAcrossTheTownWhenItsFileChanges) {
    Player here(*service), later(*service);
    here.Begin("here");
    EXPECT_EQ(HeardBy(here), "");
    folder.Write("Service/notice.txt", "\nclosed at six\r\n\n");
    EXPECT_EQ(HeardBy(here), "closed at six");
    EXPECT_EQ(HeardBy(here), "");
    later.Begin("later");
    EXPECT_EQ(HeardBy(later), "closed at six");
    folder.Write("Service/notice.txt", "");
    EXPECT_EQ(HeardBy(here), "");
}

}  // namespace
