#pragma once
#include "game/lockstep/MyLockvaneManager.h"
#include "tests/game/PlayedGame.h"

namespace vobrk {

// The run that was left waits behind the settings until the player has looked.
struct ResumingGame : PlayedGame {
    void Resume(std::string_view scene) {
        EXPECT_TRUE(Shows("你还在一个房间里"));
        Press("确定");
        EXPECT_TRUE(Arrives(scene));
        EXPECT_TRUE(Comes([] { return MyLockvaneManager::play->IsSinglePlayerPause; }));
        Press("closeBtn");
    }
};

}  // namespace vobrk
