#pragma once
#include "engine/assets/AssetPackage.h"
#include "engine/base/Text.h"
#include "engine/world/Template.h"

namespace vobrk {

// A room without walls. `kids` are further objects, each after a comma, and `says` is what else the scene
// says about itself.
inline void AddRoom(const std::string& name, const std::string& kids, const std::string& says = "") {
    std::string rows, born;
    for (int i = 0; i < 16; i++) rows += Text("{0}\"{1}\"", i ? ", " : "", std::string(30, '.'));
    for (int i = 0; i < 4; i++)
        born += Text(R"({0}{{"at": [0, 1500], "parts": ["LvFollowTransform2D"]}})", i ? ", " : "");
    AssetPackage::Default().AddMade(name, [=] {
        return std::make_shared<Template>(name, R"({"kids": [
            {"n": "Lead", "parts": ["MyLockvaneManager", "CustomLockvaneManager", "ProcessManager", "TriggerManager"]},
            {"n": "SceneSerializeData", "parts": ["SceneSerializeData"], "data": [["RewardTime", "60000"])" +
                                                    says + R"(]},
            {"n": "Camera", "use": "^^RoomCamera.prefab"},
            {"n": "Ways", "parts": [["AstarFindNode", {"origin": [-15000, -8000], "rows": [)" +
                                                    rows + R"(]}]]},
            {"n": "Born", "parts": ["PlayerBornData"], "kids": [)" +
                                                    born + "]}" + kids + "]}");
    });
}

}  // namespace vobrk
