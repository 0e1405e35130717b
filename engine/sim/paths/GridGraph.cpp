#include "engine/sim/paths/GridGraph.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"

namespace vobrk {

GridGraph::GridGraph(const std::vector<std::string>& rows, LvVector2 leftBottomPos) {
    this->leftBottomPos = leftBottomPos;
    depth = static_cast<int>(rows.size());
    width = rows.empty() ? 0 : static_cast<int>(rows[0].size());
    const size_t count = static_cast<size_t>(width) * depth;
    if (count == 0 || count > MaxNodes) {
        throw std::runtime_error(Text("a grid has 1 to {0} cells, not {1} x {2}", MaxNodes, width, depth));
    }
    for (size_t i = 0; i < neighbourCells.size(); i++) {
        neighbourOffsets[i] = neighbourCells[i].x + neighbourCells[i].y * width;
    }
    const int left = (leftBottomPos.x * 1000).AsInt(), bottom = (leftBottomPos.y * 1000).AsInt();
    for (int y = 0; y < depth; y++) {
        const std::string& row = rows[depth - 1 - y];
        if (row.size() != rows[0].size() || row.find_first_not_of("#.") != row.npos) {
            throw std::runtime_error(
                Text("grid row {0} has to be {1} cells, each '#' or '.'", depth - y, width));
        }
        for (int x = 0; x < width; x++) {
            auto& node = gridNodeArray.emplace_back();
            node.x = left + x * 1000;
            node.y = bottom + y * 1000;
            node.Walkable = row[x] == '.';
        }
    }
    Change(leftBottomPos, leftBottomPos + LvVector2(width, depth), true,
           [&](GridCell cell) { return IsWalkable(cell); });
    KeepAreas();
}

GridGraph GridGraph::ForLargeBodies() const {
    GridGraph large = *this;
    large.Follow(*this, leftBottomPos, leftBottomPos + LvVector2(width, depth), true);
    large.KeepAreas();
    return large;
}

void GridGraph::SetWalkable(LvVector2 lower, LvVector2 upper, bool canWalk, bool requiresFloodFill) {
    Change(lower, upper, requiresFloodFill, [&](GridCell) { return canWalk; });
}

void GridGraph::Follow(const GridGraph& ordinary, LvVector2 lower, LvVector2 upper, bool requiresFloodFill) {
    Change(lower - LvVector2::one, upper + LvVector2::one, requiresFloodFill,
           [&](GridCell cell) { return ordinary.HasRoomAround(cell); });
}

template <class Test>
void GridGraph::Change(LvVector2 lower, LvVector2 upper, bool requiresFloodFill, Test isWalkable) {
    const int left = std::max(FP::Ceiling(lower.x - leftBottomPos.x).AsInt(), 0);
    const int right = std::min(FP::Floor(upper.x - leftBottomPos.x).AsInt(), width - 1);
    const int bottom = std::max(FP::Ceiling(lower.y - leftBottomPos.y).AsInt(), 0);
    const int top = std::min(FP::Floor(upper.y - leftBottomPos.y).AsInt(), depth - 1);
    for (int y = bottom; y <= top; y++) {
        for (int x = left; x <= right; x++) gridNodeArray[x + y * width].Walkable = isWalkable({x, y});
    }
    for (int y = std::max(bottom - 1, 0); y <= std::min(top + 1, depth - 1); y++) {
        for (int x = std::max(left - 1, 0); x <= std::min(right + 1, width - 1); x++) Connect({x, y});
    }
    if (requiresFloodFill) FloodFill();
}

bool GridGraph::IsWalkable(GridCell cell) const {
    int index = GetNodeIndex(cell);
    return index >= 0 && gridNodeArray[index].Walkable;
}

bool GridGraph::HasRoomAround(GridCell cell) const {
    return IsWalkable(cell) && std::ranges::all_of(neighbourCells, [&](GridCell step) {
               return IsWalkable({cell.x + step.x, cell.y + step.y});
           });
}

void GridGraph::Connect(GridCell cell) {
    // A body can't cut corners: a diagonal step needs both cells beside it.
    auto isFree = [&](int x, int y) { return IsWalkable({cell.x + x, cell.y + y}); };
    GridNodeStruct& node = gridNodeArray[GetNodeIndex(cell)];
    node.gridFlags = 0;
    if (!node.Walkable) return;
    for (size_t i = 0; i < neighbourCells.size(); i++) {
        auto [x, y] = neighbourCells[i];
        if (isFree(x, y) && isFree(x, 0) && isFree(0, y)) node.gridFlags |= 1 << i;
    }
}

void GridGraph::FloodFill() {
    for (auto& node : gridNodeArray) node.Area = 0;
    uint32_t area = 0;
    std::vector<int> open;
    for (int start = 0; start < static_cast<int>(gridNodeArray.size()); start++) {
        if (!gridNodeArray[start].Walkable || gridNodeArray[start].Area) continue;
        gridNodeArray[start].Area = ++area;
        open = {start};
        while (!open.empty()) {
            const int index = open.back();
            open.pop_back();
            for (int direction = 0; direction < 4; direction++) {
                if (!gridNodeArray[index].HasConnectionInDirection(direction)) continue;
                const int next = index + neighbourOffsets[direction];
                if (gridNodeArray[next].Area) continue;
                gridNodeArray[next].Area = area;
                open.push_back(next);
            }
        }
    }
}

void GridGraph::KeepAreas() {
    AreaOriginal.clear();
    for (auto& node : gridNodeArray) AreaOriginal.push_back(node.Area);
    allAera = {AreaOriginal.begin(), AreaOriginal.end()};
}

}  // namespace vobrk
