#include "game/panels/profile/SpeakerSubPanel.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "service/MessageHandler.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

using SpeakerTest = ServedTest;

TEST_F(SpeakerTest, MessagesRunOneAfterAnotherAsOftenAsTheServerSays) {
    Enter();
    SceneObject* strip = World::Instantiate("^^Speaker.prefab");
    auto& speaker = *strip->GetComponent<SpeakerSubPanel>();
    hand.Wait(0.1);
    EXPECT_FALSE(strip->IsActive());
    auto tell = [&](const std::string& text, int times) {
        S2C_ServerSpeaker news;
        news.content = text;
        news.time = times;
        Tell(*service.FindSession(Uid()), news);
        hand.Wait(0.1);
    };
    tell("nothing", 0);
    EXPECT_FALSE(strip->IsActive());
    tell("short", 2);
    tell("forty-four letters take eight seconds to run", 1);
    EXPECT_EQ(speaker.speakerText->text, "short");
    hand.Wait(7.5);
    EXPECT_EQ(speaker.speakerText->text, "short");
    user->speakerQueue.pop_front();  // as after another login, without the text that is running
    hand.Wait(1);
    EXPECT_EQ(speaker.speakerText->text, "forty-four letters take eight seconds to run");
    hand.Wait(7);
    EXPECT_TRUE(strip->IsActive());
    hand.Wait(1.5);
    EXPECT_FALSE(strip->IsActive());
}

}  // namespace
