#include "engine/view/parts/SortingLayers.h"

#include <algorithm>
#include <sstream>
#include <vector>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kept.h"

namespace vobrk {

namespace {

struct LayersState {
    LayersState() {
        if (AssetPackage::Default().ContainsLocation("^^SortingLayers.txt")) {
            std::istringstream list(AssetPackage::Default().Load<TextAsset>("^^SortingLayers.txt")->text);
            for (std::string name; std::getline(list, name);) names.push_back(name);
        } else {
            names.push_back("Default");
        }
    }
    std::vector<std::string> names;
};
Kept<LayersState> layersState{Lifetime::Process};

}  // namespace

int SortingLayers::Find(std::string_view name) {
    auto& names = layersState->names;
    auto place = std::find(names.begin(), names.end(), name);
    return place == names.end() ? -1 : static_cast<int>(place - names.begin());
}

const std::string& SortingLayers::NameOf(int layer) { return layersState->names.at(layer); }

int SortingLayers::Default() { return Find("Default"); }

}  // namespace vobrk
