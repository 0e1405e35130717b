#include "game/boot/FrameRateManager.h"

#include <unistd.h>

#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/Stage.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<FrameRateManager> registered;

int MemoryMegabytes() {
    return static_cast<int>(int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE) / (1024 * 1024));
}

}  // namespace

int FrameRateManager::CalculateOptimalFrameRate(float refreshRate, int memoryMegabytes) {
    if (std::abs(refreshRate - 90) < 0.0001f) return memoryMegabytes > 4000 ? 90 : 45;
    int best = 60, bestDistance = INT32_MAX;
    for (int rate : {30, 45, 60, 90, 120}) {
        int distance = std::abs(rate - 60);
        if (std::fmod(refreshRate, static_cast<float>(rate)) != 0 || distance >= bestDistance) continue;
        best = rate;
        bestDistance = distance;
    }
    return best;
}

void FrameRateManager::Start() {
    if (!Stage::HasScreen()) return;
    float refreshRate = Stage::TheScreen().RefreshRate();
    int targetFPS = CalculateOptimalFrameRate(refreshRate, MemoryMegabytes());
    Stage::TheScreen().SetFrameRate(targetFPS);
    Log::Info("设备刷新率: {0}Hz | 设置帧率: {1}FPS", refreshRate, targetFPS);
}

}  // namespace vobrk
