#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Manifest.h"
#include "engine/platform/WebSender.h"
#include "game/boot/PatchEvent.h"

namespace vobrk {

// Fetches files of the content into the cache, several at once. One that breaks off goes on where it stopped,
// up to three times without getting any further. Reports progress on the global bus.
class PackageDownloader : public std::enable_shared_from_this<PackageDownloader> {
public:
    PackageDownloader(std::string packageName, std::string host, std::vector<Manifest::File> files);

    void Begin();
    bool IsFinished() const;
    const DownloadProgress& Progress() const { return progress; }
    const std::vector<DownloadError>& Failed() const { return failed; }

    // The address of a file below its server's.
    static std::string UrlOf(const std::string& host, std::string_view name);

private:
    void Fetch(const Manifest::File& file, int triesLeft, const std::string& beginning);
    void Take(const Manifest::File& file, int triesLeft, const std::string& beginning,
              const WebAnswer& answer);
    void Fail(const Manifest::File& file, const std::string& error, bool isOfDisk);

    const std::string host;
    const std::vector<Manifest::File> files;
    DownloadProgress progress;
    std::vector<DownloadError> failed;
    std::array<WebSender, 20> senders;
    size_t nextSender = 0;
};

}  // namespace vobrk
