#include "engine/ui/InputField.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/words/FilterSensitiveWords.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;

namespace {

TEST_F(HudTest, ChatSendsHarmlessLinesAsTheyWereWritten) {
    FilterSensitiveWords::Init();
    std::vector<std::string> said;
    auto hear = [&said](const BaseProtocol& message, bool) {
        if (auto* line = dynamic_cast<const C2S_Chat*>(&message)) said.push_back(line->content);
    };
    NetSystemManager::OnMessage().Add(Listener<BaseProtocol, bool>(hear));
    InputField* field = World::FindComponents<InputField>(true).at(0);
    for (std::string line : {"Help me!", "Go - Left", "We: FU-CK"}) field->onEndEdit.Raise("edit", line);
    EXPECT_THAT(said, testing::ElementsAre("Help me!", "Go - Left", "we:****"));
}

}  // namespace
