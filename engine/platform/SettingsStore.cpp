#include "engine/platform/SettingsStore.h"

#include <nlohmann/json.hpp>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/platform/Cipher.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk {

SettingsStore::SettingsStore(std::string name, std::string secret)
    : fileName(std::move(name)), password(std::move(secret)) {
    bool isRead = Contained("settings", [&] {
        auto bytes = SaveFiles::Load(fileName);
        if (!bytes) return;
        if (!password.empty()) bytes = Decrypt(*bytes, password);
        auto json = nlohmann::json::parse(*bytes);
        std::map<std::string, Value, std::less<>> read;
        for (auto& [key, value] : json.get_ref<const nlohmann::json::object_t&>()) {
            if (value.is_null()) continue;  // was no number
            if (value.is_number_integer()) {
                read[key] = value.get<int32_t>();
            } else if (value.is_number()) {
                read[key] = value.get<float>();
            } else {
                read[key] = value.get<std::string>();
            }
        }
        values = std::move(read);
    });
    if (!isRead) Contained("settings", [&] { SaveFiles::SetAside(fileName); });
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
        SaveFiles::Save(fileName, password.empty() ? bytes : Encrypt(bytes, password));
        isChanged = false;
    });
}

}  // namespace vobrk
