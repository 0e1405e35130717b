#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Counts down to the start of a room's run, for all its players.
class RoomStartCountNotification : public BaseUIPanel {
public:
    EL(Label, countText);
    EL(Box, difficultyObj);
    EL(Image, difficultyIcon);
    EL(Image, difficultyLine);
    EL(Label, difficultyText);
    EL(Label, difficultyIntroText);
    EL(Box, factorObj);
    EL(Label, factorNumText);

    // Starts the countdown. The master's game also tells the others, and does nothing without a connection.
    // `delayAction` is called after the countdown, and gets whether there still is a connection.
    static void Begin(std::function<void(bool isConnected)> delayAction, bool isMasterClient);
    // For the master: takes everybody into a scene after the countdown. `scene` is called then; if it returns
    // an empty text, nothing happens. If the room's event is over by now, there is no countdown.
    static void EnterGame(std::function<std::string()> scene);
    static bool IsCounting();
    // The countdown is shorter for players who are alone and have finished a run before.
    static bool IsShort();

protected:
    void OnShow() override;
    void OnHide() override;

private:
    void UpdateDifficulty();
    void ShowDifficulty(int difficulty, const char* introduction);

    std::vector<int32_t> timers;
};

}  // namespace vobrk
