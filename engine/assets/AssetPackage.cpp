#include "engine/assets/AssetPackage.h"

#include <stdexcept>

#include "engine/base/ReadFile.h"
#include "engine/base/Text.h"

namespace vobrk {

namespace {

std::map<std::string, AssetReader::Read, std::less<>>& Readers() {
    static std::map<std::string, AssetReader::Read, std::less<>> readers;
    return readers;
}

std::shared_ptr<Asset> ReadAsset(const AssetInfo& info) {
    const std::string name = info.file.filename().string();
    std::string_view longest;  // of the endings that fit
    for (auto& [ending, read] : Readers()) {
        if (name.ends_with(ending) && ending.size() > longest.size()) longest = ending;
    }
    if (longest.empty()) return std::make_shared<TextAsset>(info.Bytes());
    return Readers().find(longest)->second(info);
}

}  // namespace

std::string AssetInfo::Bytes() const {
    auto bytes = ReadFile(Source());
    if (!bytes) throw std::runtime_error("can't read " + file.string());
    return std::move(*bytes);
}

AssetReader::AssetReader(std::string_view ending, Read read) {
    if (!Readers().emplace(ending, read).second) {
        throw std::logic_error("two readers for " + std::string(ending));
    }
}

AssetPackage& AssetPackage::Default() {
    static AssetPackage package;
    return package;
}

void AssetPackage::AddFolder(const std::filesystem::path& root) {
    for (auto& entry : std::filesystem::recursive_directory_iterator(root)) {
        if (!entry.is_regular_file()) continue;
        const auto& file = entry.path();
        AssetInfo info = InfoOf(file.lexically_relative(root));
        info.file = file;
        auto [place, isNew] = index.emplace(info.address, info);
        if (!isNew && place->second.make) {
            place->second = info;
        } else if (!isNew && place->second.file != file) {
            throw std::runtime_error(
                Text("{0} and {1} have the same address", place->second.file.string(), file.string()));
        }
    }
}

std::string AssetPackage::AddressOf(const std::filesystem::path& file) {
    return file.extension() == ".scene" ? file.stem().string() : "^^" + file.filename().string();
}

AssetInfo AssetPackage::InfoOf(const std::filesystem::path& name) {
    AssetInfo info;
    info.address = AddressOf(name);
    info.file = name;
    info.tag = name.extension() == ".scene" ? "Scene" : name.begin()->string();
    return info;
}

void AssetPackage::Update(const std::filesystem::path& name, const std::filesystem::path& stored) {
    AssetInfo info = InfoOf(name);
    info.stored = stored;
    loaded.erase(info.address);
    index.insert_or_assign(info.address, info);
}

void AssetPackage::AddMade(const std::string& address, std::function<std::shared_ptr<Asset>()> make) {
    AssetInfo info;
    info.address = address;
    info.make = std::move(make);
    index.emplace(address, info);
}

void AssetPackage::Clear() {
    index.clear();
    loaded.clear();
    version.clear();
}

const AssetInfo* AssetPackage::Find(std::string_view address) const {
    auto place = index.find(address);
    return place == index.end() ? nullptr : &place->second;
}

std::vector<const AssetInfo*> AssetPackage::WithTag(std::string_view tag) const {
    std::vector<const AssetInfo*> found;
    for (auto& [address, info] : index) {
        if (info.tag == tag) found.push_back(&info);
    }
    return found;
}

std::shared_ptr<Asset> AssetPackage::Load(std::string_view address) {
    const AssetInfo* info = Find(address);
    if (!info) throw std::runtime_error("no asset " + std::string(address));
    std::weak_ptr<Asset>& known = loaded[info->address];
    if (auto asset = known.lock()) return asset;

    std::shared_ptr<Asset> asset = info->make ? info->make() : ReadAsset(*info);
    loaded[info->address] = asset;
    return asset;
}

void AssetPackage::WrongType(std::string_view address) {
    throw std::runtime_error(Text("asset {0} is of another type", address));
}

}  // namespace vobrk
