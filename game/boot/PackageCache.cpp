#include "game/boot/PackageCache.h"

#include <set>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk {

namespace {

const std::string folder = "Package/";

std::string PartOf(const Manifest::File& file) { return folder + file.digest + ".part"; }

}  // namespace

bool PackageCache::HasInstalled(const Manifest::File& file, FileDigests& digests) {
    const AssetInfo* info = AssetPackage::Default().Find(AssetPackage::AddressOf(file.name));
    return info && digests.Of(info->file) == file.digest;
}

bool PackageCache::Has(const Manifest::File& file, FileDigests& digests) {
    return digests.Of(SaveFiles::PathOf(folder + file.digest)) == file.digest;
}

bool PackageCache::Add(const Manifest::File& file, const std::string& bytes) {
    if (std::ssize(bytes) != file.size || Sha1(bytes) != file.digest) return false;
    SaveFiles::Save(folder + file.digest, bytes);
    return true;
}

std::string PackageCache::Part(const Manifest::File& file) {
    auto part = SaveFiles::Load(PartOf(file));
    return part && static_cast<int64_t>(part->size()) < file.size ? *part : "";
}

void PackageCache::KeepPart(const Manifest::File& file, const std::string& bytes) {
    Contained("part of a file", [&] { SaveFiles::Save(PartOf(file), bytes); });
}

void PackageCache::DeleteOthers(const Manifest& manifest) {
    std::set<std::string> used;
    for (const Manifest::File& file : manifest.files) used.insert(file.digest);
    for (const std::string& name : SaveFiles::Files(folder)) {
        if (!used.contains(name)) SaveFiles::Delete(folder + name);
    }
}

void PackageCache::Use(const Manifest& manifest) {
    AssetPackage& package = AssetPackage::Default();
    for (const Manifest::File& file : manifest.files) {
        package.Update(file.name, SaveFiles::PathOf(folder + file.digest));
    }
    package.version = manifest.version;
    if (!manifest.files.empty()) Localisation::RefreshSources();
}

}  // namespace vobrk
