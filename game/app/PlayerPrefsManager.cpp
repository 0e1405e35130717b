#include "game/app/PlayerPrefsManager.h"

#include "engine/base/EnumName.h"
#include "engine/base/Kept.h"
#include "game/core/BuildSetting.h"

namespace vobrk {

bool PlayerPrefsManager::ContainsPlayerPrefs(PlayerPrefsKey key, std::string_view keyExtendStr) {
    return SettingsStore::Default().Contains(KeyText(key, keyExtendStr));
}

bool PlayerPrefsManager::ExistEncryptionKey(PlayerPrefsKey key, std::string_view keyExtendStr) {
    return EncryptedStore().Contains(KeyText(key, keyExtendStr));
}

std::string PlayerPrefsManager::KeyText(PlayerPrefsKey key, std::string_view keyExtendStr) {
    return std::string(EnumName(key)).append(keyExtendStr);
}

SettingsStore& PlayerPrefsManager::EncryptedStore() {
    struct Store : SettingsStore {
        Store() : SettingsStore("account.data", BuildSetting::Get("SaveFilePassword")) {}
    };
    static Kept<Store> store{Lifetime::Process};
    return *store;
}

}  // namespace vobrk
