#pragma once
#include <functional>
#include <string>

namespace vobrk {

// Pictures of the game, to be shared: the interface alone, the scene alone, or both. Each is a file, whose
// path comes back.
class ScreenshotTool {
public:
    using Callback = std::function<void(const std::string& path)>;

    static std::string Jietu();
    static void CaptureScreenGameCamera(const Callback& callback);  // nothing without a camera
    static void OrvelCaptureScreen(const Callback& callback);

    static std::string GetPath();  // their folder
};

}  // namespace vobrk
