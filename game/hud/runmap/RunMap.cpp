#include "game/hud/runmap/RunMap.h"

#include <algorithm>
#include <cmath>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Text.h"
#include "game/config/tables/BigMaps.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

RunMap::RunMap() {
    const RoomState& run = *RoomCustomDataManager::Instance();
    const auto& row = *NewBigMapConfig::Instance->Get(run.curPath);
    std::vector<const std::vector<int>*> kinds = {&row.Level1, &row.Level2, &row.Level3, &row.Level4,
                                                  &row.Level5};
    if (row.UseType == 1) kinds.push_back(&row.Level6);
    for (auto* ofLayer : kinds) {
        if (ofLayer->empty()) break;  // a short map
        auto& nodes = layers.emplace_back();
        for (int kind : *ofLayer) {
            Node& node = nodes.emplace_back();
            node.layer = static_cast<int>(layers.size()) - 1;
            node.position = static_cast<int>(nodes.size()) - 1;
            node.kind = kind;
        }
    }
    auto find = [&](int ofLayer, int ofPosition) -> Node& {
        return layers.at(static_cast<size_t>(ofLayer)).at(static_cast<size_t>(ofPosition));
    };
    for (const std::string& entry : run.allLevelConfig) {
        const std::vector<std::string> parts = Split(entry, '|');
        find(BaseTypeTranslate::ToInt(parts.at(0)), BaseTypeTranslate::ToInt(parts.at(1))).cardRewards =
            parts.at(2);
    }
    for (const std::string& entry : run.curposIndex) {
        const int place = BaseTypeTranslate::ToInt(entry);
        layer = place / 100;
        position = place % 100;
        find(layer, position).isWalked = true;
    }
}

const std::vector<RunMap::Node>& RunMap::Next() const {
    static const std::vector<Node> none;
    const auto next = static_cast<size_t>(layer) + 1;
    return next < layers.size() ? layers[next] : none;
}

const RunMap::Node* RunMap::FindNext(int ofLayer, int ofPosition) const {
    auto node = std::ranges::find_if(
        Next(), [&](auto& one) { return one.layer == ofLayer && one.position == ofPosition; });
    return node == Next().end() ? nullptr : &*node;
}

std::string RunMap::NameOf(const std::string& bigMap) {
    const auto& rows = BigMapIntroduceConfig::Instance->rowList();
    auto row = std::ranges::find(rows, bigMap, &BigMapIntroduceConfigRow::BigMapSceneName);
    return row == rows.end() ? "" : row->Translate(row->Name_TxLocalize);
}

// --- On paper

Vector2 RunMapPlaces::Of(const RunMap::Node& node) const {
    const auto layers = static_cast<float>(map.Layers().size());
    const int count = static_cast<int>(map.Layers()[static_cast<size_t>(node.layer)].size());
    const float row = static_cast<float>(count - 1) / 2 - static_cast<float>(node.position);
    // Nobody builds in straight lines.
    const auto aside = static_cast<float>((node.layer * 7 + node.position * 5) % 4 - 1);
    return {((static_cast<float>(node.layer) + 0.5f) / layers - 0.5f) * size.x + aside * 8,
            row * size.y / 3 + aside * 4};
}

Vector2 RunMapPlaces::Crossing(int layer) const {
    return {(static_cast<float>(layer + 1) / static_cast<float>(map.Layers().size()) - 0.5f) * size.x, 0};
}

std::vector<RunMapPlaces::Step> RunMapPlaces::Steps() const {
    constexpr float Length = 15;
    std::vector<Step> steps;
    auto walk = [&](Vector2 from, Vector2 to, Way way) {
        const int count = static_cast<int>(std::hypot(to.x - from.x, to.y - from.y) / Length);
        for (int i = 0; i < count; i++) {
            const float share = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
            const float turn = share * share * (3 - 2 * share);
            steps.push_back({{from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * turn}, way});
        }
    };
    const auto& layers = map.Layers();
    for (size_t i = 0; i + 1 < layers.size(); i++) {
        const Vector2 crossing = Crossing(static_cast<int>(i));
        const bool isLeft = std::ranges::any_of(layers[i + 1], &RunMap::Node::isWalked);
        for (const RunMap::Node& node : layers[i]) {
            const Way way = !node.isWalked ? Way::Unwalked : isLeft ? Way::Walked : Way::Next;
            walk(Of(node), crossing, way);
        }
        for (const RunMap::Node& node : layers[i + 1]) {
            const Way way = node.isWalked ? Way::Walked : map.IsNext(node) ? Way::Next : Way::Unwalked;
            walk(crossing, Of(node), way);
        }
    }
    return steps;
}

}  // namespace vobrk
