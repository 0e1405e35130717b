#include "game/lockstep/AstarFindNode.h"

#include "engine/base/Kinds.h"
#include "engine/sim/paths/JobPathFindManager.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

static const Kinds<Component>::Of<AstarFindNode> registered;

void AstarFindNode::ReadFields(FieldReader& reader) {
    std::vector<int> origin;
    std::vector<std::string> rows;
    bool large = false;
    reader.Read("origin", origin);
    reader.Read("rows", rows);
    reader.Read("large", large);
    reader.Read("extraOutsideWallArea", extraOutsideWallArea);
    reader.Read("miniMapSprite", miniMapSprite);
    reader.Read("miniMapMin", miniMapMin);

    if (!graphs.empty() && origin.empty() && rows.empty()) return;  // a variant with the same grid

    // Path searches return positions that end in .5, so the grid must begin at whole units.
    if (origin.size() != 2 || origin[0] % 1000 != 0 || origin[1] % 1000 != 0) {
        reader.Fail("the origin of a grid is two whole units");
    }
    leftBottomNodePos = LvVector2(origin[0] / 1000, origin[1] / 1000) + LvVector2(FP::Half);
    graphs.clear();
    try {
        graphs.emplace_back(rows, leftBottomNodePos);
    } catch (const std::exception& error) {
        reader.Fail(error.what());
    }
    if (large) graphs.push_back(graphs[0].ForLargeBodies());
}

void AstarFindNode::Awake() {
    Instance = this;
    miniMapMin = miniMapMin - Vector2{1.5f, 0.5f};
    if (graphs.empty()) return;

    const bool hasOutsideWall = graphs[0].allAera.size() > 2;
    outsideWallAreaSet = {extraOutsideWallArea.begin(), extraOutsideWallArea.end()};
    if (hasOutsideWall) outsideWallAreaSet.insert(1);
    insideWallAreaSet = graphs[0].allAera;
    insideWallAreaSet.erase(0);
    for (uint32_t area : outsideWallAreaSet) insideWallAreaSet.erase(area);
    if (!hasOutsideWall) outsideWallAreaSet.clear();

    std::vector<const GridGraph*> searched;
    for (const GridGraph& graph : graphs) searched.push_back(&graph);
    JobPathFindManager::Init(std::move(searched));
}

void AstarFindNode::OnDestroy() { JobPathFindManager::Destroy(); }

AstarFindNode::Place AstarFindNode::At(LvVector2 pos) {
    if (!Instance || Instance->graphs.empty()) return {};
    const GridGraph& graph = Instance->graphs[0];
    const int index = graph.GetNodeIndex(pos);
    return index < 0 ? Place() : Place{&graph.gridNodeArray[index], graph.AreaOriginal[index]};
}

const GridNodeStruct* AstarFindNode::GetNode(LvVector2 pos) { return At(pos).node; }

uint32_t AstarFindNode::GetPosArea(LvVector2 pos) {
    const GridNodeStruct* node = GetNode(pos);
    return node ? node->Area : NoNode;
}

bool AstarFindNode::IsInsideWall(LvVector2 pos) {
    const Place place = At(pos);
    return place.node && place.node->Walkable && Instance->insideWallAreaSet.contains(place.areaOriginal);
}

bool AstarFindNode::IsOutsideWall(LvVector2 pos) {
    const Place place = At(pos);
    return !place.node || (place.node->Walkable && Instance->outsideWallAreaSet.contains(place.areaOriginal));
}

bool AstarFindNode::IsWall(LvVector2 pos) {
    const Place place = At(pos);
    return !place.node || (!place.node->Walkable && place.areaOriginal == 0);
}

void AstarFindNode::SetWalkable(LvVector2 lower, LvVector2 upper, bool canWalk, bool requiresFloodFill) {
    if (!Instance || Instance->graphs.empty()) return;
    std::vector<GridGraph>& graphs = Instance->graphs;
    graphs[0].SetWalkable(lower, upper, canWalk, requiresFloodFill);
    if (graphs.size() > 1) graphs[1].Follow(graphs[0], lower, upper, requiresFloodFill);
    JobPathFindManager::UpdateGridGraph();
}

}  // namespace vobrk
