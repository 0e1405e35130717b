#pragma once
#include <string>

// Reports of how a run goes on.
namespace vobrk::LogUtils {

void LogNewGameModeChosenEvent(int gameType, int difficulty);

// The current scene when the name is empty.
void ChangeSceneLog(const std::string& sceneName);

}  // namespace vobrk::LogUtils
