#include "game/core/BuildSetting.h"

#include <map>
#include <stdexcept>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "engine/base/Kept.h"

namespace vobrk::BuildSetting {

namespace {

// Read once: content that comes later may not change them.
struct State {
    std::map<std::string, std::string, std::less<>> values;
    bool isRead = false;

    void Read() {
        if (isRead) return;
        std::string address = "^^BuildSetting.json";
        Json json = Json::Parse(AssetPackage::Default().Load<TextAsset>(address)->text, address);
        for (auto& [name, value] : json.Fields()) values.emplace(name, value.Text());
        isRead = true;
    }
};
Kept<State> state{Lifetime::Process};

}  // namespace

std::string Get(std::string_view name) {
    state->Read();
    auto value = state->values.find(name);
    if (value == state->values.end()) throw std::runtime_error("no build setting " + std::string(name));
    return value->second;
}

void Set(std::string_view name, std::string value) {
    state->values.insert_or_assign(std::string(name), std::move(value));
}

}  // namespace vobrk::BuildSetting
