#include "game/core/SystemStateManager.h"

namespace vobrk {

void SystemStateManager::OnApplicationPause(bool paused) {
    isApplicaitonPause = paused;
    onApplicationPause.Raise("application pause", paused);
}

void SystemStateManager::OnApplicationQuit() {
    isQuitApplication = true;
    onApplicationQuit.Raise("application quit");
}

}  // namespace vobrk
