/*
 * Draws a red box over the whole canvas, takes screenshots and reads the written files back to
 * compare pixels. It also checks when the capture functions call back.
 */
#include "game/app/ScreenshotTool.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/platform/SaveFiles.h"
#include "engine/ui/Hand.h"
#include "engine/view/Picture.h"
#include "engine/world/World.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

TEST(ScreenshotToolTest, KeepsWhatTheScreenShows) {
    TestFolder folder;
    SaveFiles::SetRoot(folder.path);
    World::SetHasView(true);
    auto* box = World::Create("Box", Canvas::Master().Owner())->AddComponent<Image>();
    box->Fill();
    box->color = {1, 0, 0, 1};
    Hand().Wait(0.1);

    // Jietu returns the path of the picture it wrote, so the file can be opened at once.
    std::ifstream file(ScreenshotTool::Jietu(), std::ios::binary);
    const Picture picture = Picture::Read(std::string(std::istreambuf_iterator(file), {}));
    EXPECT_EQ(picture.Width(), 1280);
    // The box fills the canvas, so the pixel in the middle must be pure red.
    EXPECT_EQ(picture.At(640, 360), (Pixel{255, 0, 0, 255}));

    box->SetActive(false);  // hidden for the picture alone
    std::ifstream without(ScreenshotTool::Jietu(), std::ios::binary);
    EXPECT_EQ(Picture::Read(std::string(std::istreambuf_iterator(without), {})).At(640, 360).r, 0);

    bool isCalled = false;
    ScreenshotTool::CaptureScreenGameCamera([&](const std::string&) { isCalled = true; });
    EXPECT_FALSE(isCalled);  // there is no camera
    // This one needs no camera, and it calls back before it returns: the flag is checked right
    // after.
    ScreenshotTool::OrvelCaptureScreen([&](const std::string&) { isCalled = true; });
    EXPECT_TRUE(isCalled);
    World::Quit();
}

}  // namespace
