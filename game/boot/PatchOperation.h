#pragma once
#include <memory>
#include <string>

#include "engine/assets/Manifest.h"
#include "engine/base/Kept.h"
#include "engine/base/Object.h"
#include "engine/base/Routine.h"
#include "game/boot/PackageDownloader.h"

namespace vobrk {

// Brings the content to the version that its server offers. Each step reports on the global bus
// (PatchEvent.h); one that failed waits there until the player wants to try again.
class PatchOperation : public Object {
public:
    explicit PatchOperation(std::string packageName);

    Routine Run();  // until all is done

    // The version that the game then runs with, and where its server tells which one is the newest.
    struct InUse {
        std::string version, address;
    };
    static inline Kept<InUse> inUse{Lifetime::Process};

private:
    using Node = Routine (PatchOperation::*)();
    Routine FsmInitializePackage();
    Routine FsmRequestPackageVersion();
    Routine FsmUpdatePackageManifest();
    Routine FsmCreateDownloader();
    Routine FsmDownloadPackageFiles();
    Routine FsmClearCacheBundle();
    Routine FsmStartGame();

    // The player's answers. Each new try asks for the version first: the server may have moved on, and then
    // it no longer has what failed.
    void UserTryInitialize() { next = &PatchOperation::FsmInitializePackage; }
    void UserTryUpdatePackageVersion() { next = &PatchOperation::FsmRequestPackageVersion; }
    void UserTryUpdatePatchManifest() { next = &PatchOperation::FsmRequestPackageVersion; }
    void UserTryDownloadWebFiles() { next = &PatchOperation::FsmRequestPackageVersion; }
    void UserBeginDownloadWebFiles() { next = &PatchOperation::FsmDownloadPackageFiles; }

    std::string packageName;
    Node next = &PatchOperation::FsmInitializePackage;
    bool isDone = false;

    std::string host;
    std::string version;
    Manifest manifest;  // soon without the files that the game came with
    std::shared_ptr<PackageDownloader> downloader;
};

}  // namespace vobrk
