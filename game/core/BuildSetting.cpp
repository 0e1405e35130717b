#include "game/core/BuildSetting.h"

#include <map>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "engine/base/Kept.h"

namespace vobrk::BuildSetting {

namespace {
Kept<std::map<std::string, std::string, std::less<>>> ofThisRun{Lifetime::Process};
}

std::string Get(std::string_view name) {
    auto other = ofThisRun->find(name);
    if (other != ofThisRun->end()) return other->second;
    std::string address = "^^BuildSetting.json";
    return Json::Parse(AssetPackage::Default().Load<TextAsset>(address)->text, address)[name].Text();
}

void Set(std::string_view name, std::string value) {
    ofThisRun->insert_or_assign(std::string(name), std::move(value));
}

}  // namespace vobrk::BuildSetting
