// vobrk [--headless [SECONDS]]: the game. Without a window it plays that long at once, tells what
// is to be seen at the end and paints it to build/play.png.
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"

using namespace vobrk;

namespace {

constexpr int width = 1280, height = 720;
constexpr const char* firstScene = "Demo";

void PlayInWindow() {
    std::unique_ptr<Screen> window;
    try {
        window = Screen::OpenWindow("Vobrk", width, height);
    } catch (const std::exception& error) {
        throw std::runtime_error(Text("{0}. Play without a window: ./play --headless", error.what()));
    }
    Stage::Open(std::move(window));
    SceneLoader::Load(firstScene);
    double last = Clock::Seconds();
    while (!Stage::IsClosed()) {
        double now = Clock::Seconds();
        World::Frame(std::min(now - last, 0.1));  // after a pause the game goes on where it was
        last = now;
    }
}

void PlayAtOnce(double seconds) {
    constexpr double frame = 1.0 / 60;
    SoundPlayer::StaySilent();
    Stage::Open(Screen::InMemory(width, height));
    SceneLoader::Load(firstScene);
    for (double played = 0; played < seconds; played += frame) World::Frame(frame);
    std::fputs(Stage::Describe().c_str(), stdout);
    std::filesystem::create_directories("build");
    Stage::TheScreen().Capture().WritePng("build/play.png");
    std::printf("%d draw calls. The picture is in build/play.png.\n", Stage::DrawCalls());
}

}  // namespace

int main(int count, char** arguments) try {
    AssetPackage::Default().AddFolder("content");
    auto built = std::filesystem::path(arguments[0]).parent_path() / "content";  // our atlases
    if (exists(built)) AssetPackage::Default().AddFolder(built);

    if (count > 1 && std::strcmp(arguments[1], "--headless") == 0) {
        PlayAtOnce(count > 2 ? std::atof(arguments[2]) : 3);
    } else {
        PlayInWindow();
    }
    World::Quit();
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
