#include "engine/platform/SettingsStore.h"

#include <nlohmann/json.hpp>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/platform/Cipher.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk {

SettingsStore::SettingsStore(std::string name, std::string secret)
    : fileName(std::move(name)), password(std::move(secret)) {
    for (const std::string& file : Files()) {
        bool isFound = false;
        const bool isRead = Contained("settings", [&] { isFound = Read(file); });
        isChanged = isFound && file != fileName;  // it was the copy: write the first one again
        if (isFound) break;
        if (!isRead) Contained("settings", [&] { SaveFiles::SetAside(file); });
    }
}

std::vector<std::string> SettingsStore::Files() const {
    if (password.empty()) return {fileName};
    return {fileName, fileName + ".copy"};
}

bool SettingsStore::Read(const std::string& file) {
    auto bytes = SaveFiles::Load(file);
    if (!bytes) return false;
    if (!password.empty()) bytes = Decrypt(*bytes, password);
    auto json = nlohmann::json::parse(*bytes);
    std::map<std::string, Value, std::less<>> read;
    for (auto& [key, value] : json.get_ref<const nlohmann::json::object_t&>()) {
        if (value.is_null()) continue;  // a number that JSON can't hold
        if (value.is_number_integer()) {
            read[key] = value.get<int32_t>();
        } else if (value.is_number()) {
            read[key] = value.get<float>();
        } else {
            read[key] = value.get<std::string>();
        }
    }
    values = std::move(read);
    return true;
}

SettingsStore::~SettingsStore() { Write(); }

SettingsStore& SettingsStore::Default() {
    struct Store : SettingsStore {
        Store() : SettingsStore("settings.json") {}
    };
    static Kept<Store> store{Lifetime::Process};
    return *store;
}

void SettingsStore::Remove(std::string_view key) {
    auto place = values.find(key);
    if (place == values.end()) return;
    values.erase(place);
    isChanged = true;
}

bool SettingsStore::Save() {
    bool isSaved = Write();
    if (!isSaved && onFailure) onFailure();
    return isSaved;
}

bool SettingsStore::Write() {
    if (!isChanged) return true;
    return Contained("settings", [&] {
        auto json = nlohmann::json::object();
        for (auto& [key, value] : values) std::visit([&](auto& one) { json[key] = one; }, value);
        std::string bytes = json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
        if (!password.empty()) bytes = Encrypt(bytes, password);
        for (const std::string& file : Files()) SaveFiles::Save(file, bytes);
        isChanged = false;
    });
}

template <class T>
T SettingsStore::Get(std::string_view key, T defaultValue) const {
    auto place = values.find(key);
    const T* value = place == values.end() ? nullptr : std::get_if<T>(&place->second);
    return value ? *value : defaultValue;
}

bool SettingsStore::Contains(std::string_view key) const { return values.contains(key); }

template <class T>
void SettingsStore::Set(std::string_view key, T value) {
    auto [place, isNew] = values.try_emplace(std::string(key), value);
    if (!isNew && place->second == Value(value)) return;
    place->second = std::move(value);
    isChanged = true;
}

template int32_t SettingsStore::Get(std::string_view, int32_t) const;
template float SettingsStore::Get(std::string_view, float) const;
template std::string SettingsStore::Get(std::string_view, std::string) const;
template void SettingsStore::Set(std::string_view, int32_t);
template void SettingsStore::Set(std::string_view, float);
template void SettingsStore::Set(std::string_view, std::string);

}  // namespace vobrk
