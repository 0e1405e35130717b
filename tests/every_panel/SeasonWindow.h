#pragma once
#include "game/panels/season/SeasonAdventureNotification.h"
#include "tests/every_panel/ServedTest.h"

namespace vobrk {

// Opens the season's panel, and closes the story that covers it at the first visit.
struct SeasonWindow : ServedTest {
    SeasonAdventureNotification& OpenBehindStory(int page) {
        auto& window = Open<SeasonAdventureNotification>(page);
        UIPanelManager::HidePanel("SeasonStoryNotification");
        hand.Wait(0.5);
        return window;
    }
};

}  // namespace vobrk
