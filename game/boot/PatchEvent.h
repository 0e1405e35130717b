#pragma once
#include <cstdint>
#include <string>

namespace vobrk {

// Events of bringing the game's content up to date, on the global bus.
namespace PatchEvent {

constexpr const char* PatchStatesChange = "PatchStatesChange";  // std::string: the state's term
constexpr const char* InitializeFailed = "InitializeFailed";
constexpr const char* FoundUpdateFiles = "FoundUpdateFiles";              // int32_t files, int64_t bytes
constexpr const char* DownloadProgressUpdate = "DownloadProgressUpdate";  // DownloadProgress
constexpr const char* PackageVersionUpdateFailed = "PackageVersionUpdateFailed";
constexpr const char* PatchManifestUpdateFailed = "PatchManifestUpdateFailed";
constexpr const char* WebFileDownloadFailed = "WebFileDownloadFailed";  // DownloadError
constexpr const char* UpdateDone = "UpdateDone";

// What the player answers.
constexpr const char* UserTryInitialize = "UserTryInitialize";
constexpr const char* UserBeginDownloadWebFiles = "UserBeginDownloadWebFiles";
constexpr const char* UserTryUpdatePackageVersion = "UserTryUpdatePackageVersion";
constexpr const char* UserTryUpdatePatchManifest = "UserTryUpdatePatchManifest";
constexpr const char* UserTryDownloadWebFiles = "UserTryDownloadWebFiles";

}  // namespace PatchEvent

struct DownloadProgress {
    std::string packageName;
    float progress = 0;
    int32_t totalDownloadCount = 0;
    int32_t currentDownloadCount = 0;
    int64_t totalDownloadBytes = 0;
    int64_t currentDownloadBytes = 0;
};

struct DownloadError {
    std::string packageName;
    std::string fileName;
    std::string errorInfo;
    bool isOfDisk = false;  // it has come, and can't be stored
};

}  // namespace vobrk
