#include "game/boot/PackageDownloader.h"

#include <algorithm>

#include "engine/base/PercentCode.h"
#include "engine/base/Text.h"
#include "game/boot/PackageCache.h"
#include "game/core/EventDispatcher.h"

namespace vobrk {

PackageDownloader::PackageDownloader(std::string packageName, std::string host,
                                     std::vector<Manifest::File> wanted)
    : host(std::move(host)), files(std::move(wanted)) {
    progress.packageName = std::move(packageName);
    progress.totalDownloadCount = static_cast<int32_t>(files.size());
    for (const Manifest::File& file : files) progress.totalDownloadBytes += file.size;
}

void PackageDownloader::Begin() {
    for (const Manifest::File& file : files) Fetch(file, 3);
}

bool PackageDownloader::IsFinished() const {
    return progress.currentDownloadCount + failed.size() == files.size();
}

std::string PackageDownloader::UrlOf(const std::string& host, std::string_view name) {
    std::string url = host + (name.ends_with(".ab") ? "/bundle" : "");
    while (!name.empty()) {
        std::string_view part = name.substr(0, name.find('/'));
        url += "/" + PercentEncode(part);
        name.remove_prefix(std::min(part.size() + 1, name.size()));
    }
    return url;
}

void PackageDownloader::Fetch(const Manifest::File& file, int triesLeft) {
    auto take = [weak = weak_from_this(), &file, triesLeft](const WebAnswer& answer) {
        if (auto downloader = weak.lock()) downloader->Take(file, triesLeft, answer);
    };
    senders[nextSender++ % senders.size()].Send({.url = UrlOf(host, file.name)}, take);
}

void PackageDownloader::Take(const Manifest::File& file, int triesLeft, const WebAnswer& answer) {
    std::string error = answer.error;
    if (error.empty() && !answer.IsSuccess()) error = Text("status {0}", answer.status);
    if (error.empty()) {
        try {
            if (!PackageCache::Add(file, answer.body)) error = "it is damaged";
        } catch (const std::exception& failure) {
            error = failure.what();
        }
    }
    if (error.empty()) {
        progress.currentDownloadCount++;
        progress.currentDownloadBytes += file.size;
        progress.progress = static_cast<float>(progress.currentDownloadCount) / progress.totalDownloadCount;
        EventDispatcher::Instance().Dispatcher(PatchEvent::DownloadProgressUpdate, progress);
    } else if (triesLeft > 0) {
        Fetch(file, triesLeft - 1);
    } else {
        failed.push_back({progress.packageName, file.name, error});
    }
}

}  // namespace vobrk
