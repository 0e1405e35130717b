#include "game/start/DeviceInfo.h"

#include <sys/utsname.h>

#include <random>

#include "engine/base/Text.h"
#include "engine/platform/SettingsStore.h"
#include "engine/world/SerializeData.h"

namespace vobrk::DeviceInfo {

std::string GetDeviceID() {
    constexpr const char* key = "DeviceId";
    SettingsStore& store = SettingsStore::Default();
    if (!store.Contains(key)) {
        std::random_device random;
        std::string id;
        for (int i = 0; i < 4; i++) id += Text("{0:08x}", static_cast<uint32_t>(random()));
        store.Set(key, id);
        store.Save();
    }
    return store.Get<std::string>(key, "");
}

std::string GetClientVersion() { return *GlobalSerializeData::Instance->FindValue("ClientVersion"); }

std::string Name() {
    utsname system;
    return uname(&system) == 0 ? system.nodename : "";
}

int Type() {
#ifdef __ANDROID__
    return 1;
#else
    return 2;
#endif
}

}  // namespace vobrk::DeviceInfo
