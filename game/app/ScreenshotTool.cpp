#include "game/app/ScreenshotTool.h"

#include "engine/base/Clock.h"
#include "engine/platform/SaveFiles.h"
#include "engine/ui/Ui.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Stage.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

std::string Capture(bool withScene, bool withInterface) {
    const Vector2 size = Stage::HasScreen() ? Stage::TheScreen().Size() : Widget::DesignSize;
    auto screen = Screen::InMemory(static_cast<int>(size.x), static_cast<int>(size.y));
    SpriteBatch batch;
    withScene ? Stage::DrawScene(batch, *screen) : screen->Clear({0, 0, 0, 1});
    batch.SetView(*screen);
    if (withInterface) {
        Ui::Arrange(size);  // without what was hidden for the picture
        Ui::Draw(batch);
    }
    batch.Draw(*screen);

    const std::tm now = Utils::GetCurrentTime(Clock::UnixMilliseconds() / 1000);
    const std::string file = Text("{0}/{1:02}{2:02}{3:02}{4:02}{5:02}{4}{5}.png", ScreenshotTool::GetPath(),
                                  now.tm_mon + 1, now.tm_mday, now.tm_hour, now.tm_min, now.tm_sec);
    screen->Capture().WritePng(file);
    return file;
}

}  // namespace

std::string ScreenshotTool::Jietu() { return Capture(false, true); }

void ScreenshotTool::CaptureScreenGameCamera(const Callback& callback) {
    if (!Camera::Main()) return;
    const std::string file = Capture(true, false);
    if (callback) callback(file);
}

void ScreenshotTool::OrvelCaptureScreen(const Callback& callback) {
    const std::string file = Capture(true, true);
    if (callback) callback(file);
}

std::string ScreenshotTool::GetPath() {
    const std::filesystem::path folder = SaveFiles::PathOf("vobrkScreenShot");
    std::filesystem::create_directories(folder);
    return folder;
}

}  // namespace vobrk
