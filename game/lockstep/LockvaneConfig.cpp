#include "game/lockstep/LockvaneConfig.h"

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> Read(const AssetInfo& info) {
    auto config = std::make_shared<LockvaneConfig>();
    const Json json = Json::Parse(info.Bytes(), info.address);
    for (auto& [name, value] : json.Fields()) {
        if (name == "syncWindow") {
            config->syncWindow = static_cast<int32_t>(value.Whole());
        } else if (name == "rollbackWindow") {
            config->rollbackWindow = static_cast<int32_t>(value.Whole());
        } else if (name == "panicWindow") {
            config->panicWindow = static_cast<int32_t>(value.Whole());
        } else if (name == "physics2DEnabled") {
            config->physics2DEnabled = value.Bool();
        } else if (name == "speculativeContacts2D") {
            config->speculativeContacts2D = value.Bool();
        } else if (name == "gravity2D") {
            const auto& xy = value.Items();
            if (xy.size() != 2) value.Fail("wants two whole thousandths");
            config->gravity2D = LvVector2(xy[0].Whole(), xy[1].Whole()) / FP::Thousand;
        } else if (name == "lockedTimeStep") {
            // The only number that isn't made from thousandths. These are slightly too small, and a timer of
            // whole seconds would fire a tick late.
            float seconds = static_cast<float>(value.Number());  // allowed: settings
            config->lockedTimeStep = FP::FromFloat(seconds);
        } else {
            value.Fail("unknown setting " + name);
        }
    }
    return config;
}

const AssetReader reader{".lockvane", Read};

}  // namespace

}  // namespace vobrk
