#include "game/boot/DownloadPanel.h"

#include "engine/base/Kinds.h"
#include "game/boot/DriverConfirmNotification.h"
#include "game/core/EventDispatcher.h"
#include "game/core/Raise.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<DownloadPanel> registered;

float Megabytes(int64_t bytes) { return static_cast<float>(bytes) / 1024 / 1024; }

}  // namespace

void DownloadPanel::Awake() {
    instance = this;
    BindElements(Owner());
    slider->SetValue(0);
    slider->SetActive(false);
    ListenTo(true);
}

void DownloadPanel::Start() { downloadProgressText = Utils::GetTranslationSafely("下载进度"); }

void DownloadPanel::OnDestroy() { ListenTo(false); }

void DownloadPanel::ListenTo(bool listen) {
    auto change = [&](const char* event, const Delegate& listener) {
        auto& bus = EventDispatcher::Instance();
        listen ? bus.AddListener(event, listener) : bus.RemoveListener(event, listener);
    };
    change(PatchEvent::InitializeFailed, On(this, &DownloadPanel::OnInitializeFailed));
    change(PatchEvent::PatchStatesChange, On(this, &DownloadPanel::ShowState));
    change(PatchEvent::FoundUpdateFiles, On(this, &DownloadPanel::OnFoundUpdateFiles));
    change(PatchEvent::DownloadProgressUpdate, On(this, &DownloadPanel::OnDownloadProgressUpdate));
    change(PatchEvent::PackageVersionUpdateFailed, On(this, &DownloadPanel::OnPackageVersionUpdateFailed));
    change(PatchEvent::PatchManifestUpdateFailed, On(this, &DownloadPanel::OnPatchManifestUpdateFailed));
    change(PatchEvent::WebFileDownloadFailed, On(this, &DownloadPanel::OnWebFileDownloadFailed));
    change(PatchEvent::UpdateDone, On(this, &DownloadPanel::OnUpdateDone));
}

void DownloadPanel::ShowState(const std::string& term) {
    stateText->text = Utils::GetTranslationSafely(term);
}

void DownloadPanel::ShowFailure(const std::string& term, const char* tryAgain, const char* advice) {
    ShowState(term);
    DriverConfirmNotification::Instance()->ShowBaseConfirmNotification(
        Utils::GetTranslationSafely("提示"), Utils::GetTranslationSafely(advice),
        [tryAgain] { Raise(tryAgain); }, Utils::GetTranslationSafely("重试"), "", {}, false);
}

void DownloadPanel::OnFoundUpdateFiles(int32_t, int64_t bytes) {
    if (isOnLocalAreaNetwork()) return BeginDownload();
    std::string megabytes = Text("{0:.2f}", Megabytes(bytes));
    DriverConfirmNotification::Instance()->ShowBaseConfirmNotification(
        Utils::GetTranslationSafely("提示"), Utils::FormatTerm("消耗流量", megabytes),
        [this] { BeginDownload(); }, Utils::GetTranslationSafely("下载"), "", {}, false);
}

void DownloadPanel::BeginDownload() {
    Raise(PatchEvent::UserBeginDownloadWebFiles);
    ShowState("正在下载更新包");
    slider->SetActive(true);
}

void DownloadPanel::OnDownloadProgressUpdate(const DownloadProgress& progress) {
    progressText->text =
        Utils::FormatTerm(downloadProgressText, progress.currentDownloadCount, progress.totalDownloadCount);
    byteText->text = Text("{0:.2f}MB /{1:.2f}MB", Megabytes(progress.currentDownloadBytes),
                          Megabytes(progress.totalDownloadBytes));
    if (progress.totalDownloadBytes > 0) {
        slider->SetValue(static_cast<float>(progress.currentDownloadBytes) /
                         static_cast<float>(progress.totalDownloadBytes));
    }
}

void DownloadPanel::OnWebFileDownloadFailed(const DownloadError& error) {
    Log::Error("{0}下载失败: {1}", error.fileName, error.errorInfo);
    ShowFailure("下载资源失败", PatchEvent::UserTryDownloadWebFiles,
                error.isOfDisk ? "更新失败，请检查磁盘空间后重试。" : "更新失败，请检查网络后重试。");
}

void DownloadPanel::OnUpdateDone() {
    byteText->text.clear();
    progressText->text.clear();
    slider->SetActive(false);
    ShowState("更新完成");
}

}  // namespace vobrk
