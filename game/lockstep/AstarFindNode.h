#pragma once
#include <set>
#include <string>
#include <vector>

#include "engine/base/Vector2.h"
#include "engine/sim/paths/GridGraph.h"
#include "engine/world/Component.h"

namespace vobrk {

// The walkable grids of a scene, and what a position means on them. In the scene's file:
//     ["AstarFindNode", {"origin": [-6000, -3000], "rows": ["####", "#..#", "####"]}]
//     origin  the grid's lower left corner, in thousandths; whole units
//     rows    '#' is blocked, '.' is free; the top row first
//     large   true: enemies of more than one cell walk here; they get a grid of their own
// Area 0 is blocked. Area 1 is what lies outside the walls, unless all free cells are one area.
class AstarFindNode : public Component {
public:
    static constexpr uint32_t NoNode = UINT32_MAX;

    inline static Ref<AstarFindNode> Instance;  // of the current scene

    // These functions use the ordinary grid. If there is none, every position lies outside it.
    static const GridNodeStruct* GetNode(LvVector2 pos);
    static uint32_t GetPosArea(LvVector2 pos);  // now; the tests for walls use the areas of the start
    static bool IsInsideWall(LvVector2 pos);
    static bool IsOutsideWall(LvVector2 pos);
    static bool IsWall(LvVector2 pos);

    // Opens or blocks the cells whose centre lies in this box. That counts for path searches, too. Only call
    // it inside a tick.
    static void SetWalkable(LvVector2 lower, LvVector2 upper, bool canWalk, bool requiresFloodFill);

    // 0 is the ordinary grid, 1 that of large enemies, if there is one.
    const std::vector<GridGraph>& Graphs() const { return graphs; }

    LvVector2 leftBottomNodePos;  // centre of cell (0, 0)
    std::string miniMapSprite;
    Vector2 miniMapMin;  // where the mini-map's lower left corner lies in the world

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDestroy() override;

private:
    struct Place {
        const GridNodeStruct* node = nullptr;
        uint32_t areaOriginal = NoNode;
    };
    static Place At(LvVector2 pos);

    std::vector<GridGraph> graphs;
    std::vector<int> extraOutsideWallArea;  // areas that lie outside besides area 1
    std::set<uint32_t> outsideWallAreaSet, insideWallAreaSet;
};

}  // namespace vobrk
