#include "game/core/BuildSetting.h"

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"

namespace vobrk::BuildSetting {

std::string Get(std::string_view name) {
    std::string address = "^^BuildSetting.json";
    return Json::Parse(AssetPackage::Default().Load<TextAsset>(address)->text, address)[name].Text();
}

}  // namespace vobrk::BuildSetting
