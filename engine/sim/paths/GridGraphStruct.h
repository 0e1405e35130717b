#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/LvVector2.h"

namespace vobrk {

// One cell of a grid, a unit wide.
struct GridNodeStruct {
    int32_t x = 0;  // centre, in thousandths
    int32_t y = 0;
    uint32_t Area = 0;      // cells with the same number can reach each other; 0: nobody walks here
    uint8_t gridFlags = 0;  // bit d: a step in direction d is possible
    bool Walkable = false;

    bool HasConnectionInDirection(int direction) const { return gridFlags >> direction & 1; }
    LvVector2 lockvaneWorldPosition() const { return {FP(x) * FP::EN3, FP(y) * FP::EN3}; }
};

struct GridCell {
    int x = 0;
    int y = 0;
};

// What a path search reads of a grid: a plain copy, so that searches on other threads
// don't see the grid change.
struct GridGraphStruct {
    // Directions: 0 down, 1 right, 2 up, 3 left, 4 down-right, 5 up-right, 6 up-left, 7 down-left.
    static constexpr std::array<GridCell, 8> neighbourCells{
        {{0, -1}, {1, 0}, {0, 1}, {-1, 0}, {1, -1}, {1, 1}, {-1, 1}, {-1, -1}}};
    static constexpr std::array<uint32_t, 8> neighbourCosts{1000, 1000, 1000, 1000, 1410, 1410, 1410, 1410};

    std::vector<GridNodeStruct> gridNodeArray;  // row by row, the lowest first
    std::array<int, 8> neighbourOffsets{};      // from a node's index to its neighbours'
    int width = 0;
    int depth = 0;
    LvVector2 leftBottomPos;  // centre of cell (0, 0)

    GridCell GetNodeXY(LvVector2 pos) const {
        return {LvMath::Round(pos.x - leftBottomPos.x).AsInt(),
                LvMath::Round(pos.y - leftBottomPos.y).AsInt()};
    }
    // -1 outside the grid.
    int GetNodeIndex(GridCell cell) const {
        bool inside = cell.x >= 0 && cell.x < width && cell.y >= 0 && cell.y < depth;
        return inside ? cell.x + cell.y * width : -1;
    }
    int GetNodeIndex(LvVector2 pos) const { return GetNodeIndex(GetNodeXY(pos)); }
};

}  // namespace vobrk
