#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "game/app/PlayerPrefsManager.h"
#include "game/core/EventDispatcher.h"

namespace vobrk {

enum class SettingOf { Device, Account };
std::string SuffixOf(SettingOf owner);  // what keeps the settings of several accounts apart

// A setting as a plain field: reading it reads the device's store, writing it saves at once and
// then does what the new value asks for.
template <class T>
class Setting {
public:
    using Then = std::function<void(const T& value)>;

    Setting(PlayerPrefsKey key, T defaultValue, SettingOf owner = SettingOf::Device, Then then = {})
        : key(key), defaultValue(std::move(defaultValue)), owner(owner), then(std::move(then)) {}
    Setting(PlayerPrefsKey key, T defaultValue, Then then)
        : Setting(key, std::move(defaultValue), SettingOf::Device, std::move(then)) {}
    Setting(const Setting&) = delete;

    operator T() const {
        return tried ? *tried : PlayerPrefsManager::GetPlayerPrefs<T>(key, defaultValue, SuffixOf(owner));
    }
    Setting& operator=(T value) {
        tried.reset();
        PlayerPrefsManager::SavePlayerPrefs<T>(key, value, SuffixOf(owner));
        if (then) then(value);
        return *this;
    }
    // Sets a value that holds until the setting is written. It is never saved, so a game that ends in between
    // starts with the old value.
    void Try(T value) {
        tried = std::move(value);
        if (then) then(*tried);
    }

private:
    const PlayerPrefsKey key;
    const T defaultValue;
    const SettingOf owner;
    const Then then;
    std::optional<T> tried;
};

// For settings whose change is an event, alone or with the value.
inline auto Raises(std::string_view event) {
    return [event](const auto&) { EventDispatcher::Instance().Dispatcher(event); };
}
inline auto RaisesWithValue(std::string_view event) {
    return [event](const auto& value) { EventDispatcher::Instance().Dispatcher(event, value); };
}

}  // namespace vobrk
