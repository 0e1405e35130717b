#include "game/run/RunMap.h"

#include <algorithm>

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
        if (ofLayer->empty()) break;  // the map is short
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

}  // namespace vobrk
