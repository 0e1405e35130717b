#pragma once
#include <string>

#include "engine/ui/Elements.h"
#include "engine/ui/Slider.h"
#include "game/boot/PatchEvent.h"

namespace vobrk {

// Shows how the game's content is brought up to date, and asks before a download costs mobile traffic.
class DownloadPanel : public Component, public Elements {
public:
    static DownloadPanel* Instance() { return instance.Get(); }

    EL(Label, stateText);
    EL(Slider, slider);
    EL(Label, byteText);
    EL(Label, progressText);

    // Whether downloads cost nothing here; the phone's side fills it.
    inline static bool (*isOnLocalAreaNetwork)() = [] { return true; };

    void BeginDownload();

protected:
    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    void ListenTo(bool listen);
    void ShowState(const std::string& term);
    // With what the player can do about it, and the event to raise when that is done.
    void ShowFailure(const std::string& term, const char* tryAgain,
                     const char* advice = "更新失败，请检查网络后重试。");
    void OnFoundUpdateFiles(int32_t count, int64_t bytes);
    void OnDownloadProgressUpdate(const DownloadProgress& progress);
    void OnInitializeFailed() { ShowFailure("资源包初始化失败", PatchEvent::UserTryInitialize); }
    void OnPackageVersionUpdateFailed() {
        ShowFailure("获取服务器版本失败", PatchEvent::UserTryUpdatePackageVersion);
    }
    void OnPatchManifestUpdateFailed() {
        ShowFailure("更新资源清单失败", PatchEvent::UserTryUpdatePatchManifest);
    }
    void OnWebFileDownloadFailed(const DownloadError& error);
    void OnUpdateDone();

    inline static Ref<DownloadPanel> instance;
    std::string downloadProgressText;  // "{0} of {1} files"
};

}  // namespace vobrk
