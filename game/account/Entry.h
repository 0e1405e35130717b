#pragma once
#include <string>

namespace vobrk {

// What an account may do, and why not.
namespace Utils {

// Whether the player may enter the mode now; if not, a toast says why. `gameConfig` is the map of long ones.
bool CheckCanEnterGame(int gameType, const std::string& gameConfig, bool isJoinOther);

// The panel where a room's leader chooses how the run begins; empty: there is nothing to choose.
std::string EntryPanel(int gameType, int difficulty);

void AskForEchoDream();  // its answer opens the echo dream's panel

bool lobbyTypeShow();                           // the town behind its panels
bool IsSwitchedOn(const std::string& setting);  // a row of BaseSettingConfig; false if there is none

}  // namespace Utils

}  // namespace vobrk
