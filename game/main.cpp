// vobrk [--data FOLDER] [--headless [SECONDS]]: the game. All that it keeps lies in its folder, so with one
// each, two can play on one machine. Without a window it runs that long, tells what is to be seen at the end
// and paints it to build/play.png.
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <thread>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Clock.h"
#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "engine/platform/SaveFiles.h"
#include "engine/ui/Ui.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/core/SceneName.h"
#include "game/start/Servers.h"

using namespace vobrk;

namespace {

constexpr int width = 1280, height = 720;

std::unique_ptr<Screen> OpenWindow() {
    try {
        return Screen::OpenWindow("Vobrk", width, height);
    } catch (const std::exception& error) {
        throw std::runtime_error(Text("{0}. Play without a window: ./play --headless", error.what()));
    }
}

// Until the player leaves, or for so many seconds.
void Play(double seconds) {
    SceneLoader::Load(std::string(SceneName::Scene_Driver));
    double start = Clock::Seconds(), last = start;
    while (!Stage::IsClosed() && last - start < seconds) {
        double now = Clock::Seconds();
        World::Frame(now - last, std::min(now - last, 0.1));
        last = now;
    }
}

void PlayHeadless(double seconds) {
    SoundPlayer::StaySilent();
    Stage::Open(Screen::InMemory(width, height));
    Ui::Open();
    Play(seconds);
    std::printf("%s%s", Stage::Describe().c_str(), Ui::Dump().c_str());
    std::filesystem::create_directories("build");
    Stage::TheScreen().Capture().WritePng("build/play.png");
    std::printf("%d draw calls. The picture is in build/play.png.\n", Stage::DrawCalls());
}

}  // namespace

int main(int count, char** arguments) try {
    Jobs::SetWorkers(std::max(1, static_cast<int>(std::thread::hardware_concurrency()) - 1));
    AssetPackage::Default().AddFolder("content");
    auto built = std::filesystem::path(arguments[0]).parent_path() / "content";  // our atlases
    if (exists(built)) AssetPackage::Default().AddFolder(built);
    if (count > 2 && std::strcmp(arguments[1], "--data") == 0) {
        SaveFiles::SetRoot(std::filesystem::absolute(arguments[2]));
        count -= 2;
        arguments += 2;
    }
    Servers servers;

    if (count > 1 && std::strcmp(arguments[1], "--headless") == 0) {
        PlayHeadless(count > 2 ? std::atof(arguments[2]) : 3);
    } else {
        Stage::Open(OpenWindow());
        Ui::Open();
        Play(1e9);
    }
    World::Quit();
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
