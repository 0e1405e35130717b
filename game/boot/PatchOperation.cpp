#include "game/boot/PatchOperation.h"

#include "engine/assets/AssetPackage.h"
#include "engine/base/Log.h"
#include "engine/base/Routine.h"
#include "game/boot/PackageCache.h"
#include "game/boot/Question.h"
#include "game/core/BuildSetting.h"
#include "game/core/EventDispatcher.h"
#include "game/core/Raise.h"

namespace vobrk {

PatchOperation::PatchOperation(std::string name) : packageName(std::move(name)) {
    auto hear = [this](const char* event, void (PatchOperation::*answer)()) {
        EventDispatcher::Instance().AddListener(event, On(this, answer));
    };
    hear(PatchEvent::UserTryInitialize, &PatchOperation::UserTryInitialize);
    hear(PatchEvent::UserBeginDownloadWebFiles, &PatchOperation::UserBeginDownloadWebFiles);
    hear(PatchEvent::UserTryUpdatePackageVersion, &PatchOperation::UserTryUpdatePackageVersion);
    hear(PatchEvent::UserTryUpdatePatchManifest, &PatchOperation::UserTryUpdatePatchManifest);
    hear(PatchEvent::UserTryDownloadWebFiles, &PatchOperation::UserTryDownloadWebFiles);
}

Routine PatchOperation::Run() {
    while (!isDone) {
        co_await [this] { return next != nullptr; };
        co_await (this->*std::exchange(next, nullptr))();
    }
}

Routine PatchOperation::FsmInitializePackage() {
    Raise(PatchEvent::PatchStatesChange, "正在初始化资源包");
    Question address(BuildSetting::Get("CDNUrl"));
    co_await address.IsAnswered();
    if (address.Error().empty() && address.Line().starts_with("http")) {
        host = address.Line() + "/Android";
        next = &PatchOperation::FsmRequestPackageVersion;
    } else {
        Log::Error("cdn地址获取失败!{0}", address.Error());
        Raise(PatchEvent::InitializeFailed);
        Raise(PatchEvent::PatchStatesChange, "获取服务器版本失败");
    }
}

Routine PatchOperation::FsmRequestPackageVersion() {
    Raise(PatchEvent::PatchStatesChange, "获取服务器版本中");
    Question question(host + "/" + Manifest::VersionFile(packageName));
    co_await question.IsAnswered();
    if (question.Error().empty()) {
        version = question.Line();
        Log::Info("Request package version : {0}", version);
        next = &PatchOperation::FsmUpdatePackageManifest;
    } else {
        Log::Error("{0}", question.Error());
        Raise(PatchEvent::PackageVersionUpdateFailed);
    }
}

Routine PatchOperation::FsmUpdatePackageManifest() {
    Raise(PatchEvent::PatchStatesChange, "更新资源清单中");
    Question question(PackageDownloader::UrlOf(host, Manifest::FileOf(packageName, version)));
    co_await question.IsAnswered();
    std::string error = question.Error();
    if (error.empty()) {
        bool isRead = Contained("manifest", [&] { manifest = Manifest::Parse(question.Answer().body); });
        if (!isRead || manifest.version != version) error = "not the manifest of " + version;
    }
    if (error.empty()) {
        next = &PatchOperation::FsmCreateDownloader;
    } else {
        Log::Error("{0}", error);
        Raise(PatchEvent::PatchManifestUpdateFailed);
    }
}

Routine PatchOperation::FsmCreateDownloader() {
    Raise(PatchEvent::PatchStatesChange, "检查更新中");
    FileDigests digests;
    std::erase_if(manifest.files, [&](auto& file) { return PackageCache::HasInstalled(file, digests); });
    std::vector<Manifest::File> missing = manifest.files;
    std::erase_if(missing, [&](auto& file) { return PackageCache::Has(file, digests); });
    if (missing.empty()) {
        Log::Info("Not found any download files !");
        next = &PatchOperation::FsmStartGame;
        co_return;
    }
    downloader = std::make_shared<PackageDownloader>(packageName, host, std::move(missing));
    const DownloadProgress& all = downloader->Progress();
    Raise(PatchEvent::FoundUpdateFiles, all.totalDownloadCount, all.totalDownloadBytes);
}

Routine PatchOperation::FsmDownloadPackageFiles() {
    Raise(PatchEvent::PatchStatesChange, "正在下载更新包");
    downloader->Begin();
    co_await [this] { return downloader->IsFinished(); };
    for (const DownloadError& error : downloader->Failed()) Raise(PatchEvent::WebFileDownloadFailed, error);
    if (downloader->Failed().empty()) next = &PatchOperation::FsmClearCacheBundle;
}

Routine PatchOperation::FsmClearCacheBundle() {
    Raise(PatchEvent::PatchStatesChange, "清理缓存中");
    // A game that has run on an older version still reads sounds from it; a later update clears that.
    if (AssetPackage::Default().version.empty()) {
        Contained("cache", [this] { PackageCache::DeleteOthers(manifest); });
    }
    next = &PatchOperation::FsmStartGame;
    co_return;
}

Routine PatchOperation::FsmStartGame() {
    PackageCache::Use(manifest);
    *inUse = {version, host + "/" + Manifest::VersionFile(packageName)};
    isDone = true;
    Raise(PatchEvent::UpdateDone);
    co_return;
}

}  // namespace vobrk
