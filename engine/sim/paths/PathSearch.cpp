#include "engine/sim/paths/PathSearch.h"

#include <algorithm>
#include <stdexcept>

namespace vobrk {

namespace {

// Each thread searches one path at a time.
PathHandlerStruct& HandlerOfThisThread() {
    static thread_local PathHandlerStruct handler;
    return handler;
}

}  // namespace

PathSearch::PathSearch(const GridGraphStruct& gridGraph, int endIndex, FP heuristicScaleFP)
    : gridGraph(gridGraph),
      pathHandler(HandlerOfThisThread()),
      end(gridGraph.gridNodeArray[endIndex]),
      endIndex(endIndex),
      heuristicScaleFP(heuristicScaleFP) {}

int PathSearch::FindEnd(int start) {
    const auto& nodes = pathHandler.pathNodeArray;
    int best = start;
    int current = Begin(start);
    for (int left = MaxSearchTime; current != endIndex; left--) {
        if (nodes[current].h < nodes[best].h) best = current;
        Open(current);
        const int next = Next();
        if (left == 0) return best;
        current = next;
    }
    return current;
}

int PathSearch::FindFar(int start, int searchLength, int spread, const std::function<FP()>& draw) {
    const auto& nodes = pathHandler.pathNodeArray;
    int current = Begin(start);
    int chosen = -1, farthest = -1;
    int64_t farthestG = 0;
    FP count = 0;
    for (int left = MaxSearchTime;; left--) {
        const int64_t g = nodes[current].g;
        if (g > int64_t{searchLength} + spread) return chosen >= 0 ? chosen : current;
        if (g >= searchLength) {
            count += 1;
            if (draw() <= 1 / count) chosen = current;
        } else if (g > farthestG) {
            farthest = current;
            farthestG = g;
        }
        Open(current);
        if (left == 0 || pathHandler.binaryHeapStruct.IsEmpty()) break;
        current = Next();
    }
    if (chosen >= 0) return chosen;
    if (farthest >= 0) return farthest;
    throw std::runtime_error("Not a single node found to search");
}

void PathSearch::Trace(int node, std::vector<LvVector2>& returnList) const {
    const auto begin = static_cast<ptrdiff_t>(returnList.size());
    for (; node >= 0; node = pathHandler.pathNodeArray[node].parentNodeIndex) {
        returnList.push_back(gridGraph.gridNodeArray[node].lockvaneWorldPosition());
    }
    std::reverse(returnList.begin() + begin, returnList.end());
}

// Expands the start node and returns the one to expand next.
int PathSearch::Begin(int start) {
    pathHandler.Begin(gridGraph.gridNodeArray.size());
    PathNodeStruct& node = pathHandler.pathNodeArray[start];
    node = {};
    node.pathID = pathHandler.pathId;
    node.h = CalculateHScore(start);
    Open(start);
    return Next();
}

int PathSearch::Next() {
    if (pathHandler.binaryHeapStruct.IsEmpty()) {
        throw std::runtime_error("pathFindData.pathHandler.binaryHeapStruct.isEmpty");
    }
    return pathHandler.binaryHeapStruct.Remove();
}

void PathSearch::Open(int index) {
    auto& nodes = pathHandler.pathNodeArray;
    const GridNodeStruct& from = gridGraph.gridNodeArray[index];
    const uint32_t g = nodes[index].g;
    for (int direction = 0; direction < 8; direction++) {
        if (!from.HasConnectionInDirection(direction)) continue;
        const int next = index + gridGraph.neighbourOffsets[direction];
        if (!gridGraph.gridNodeArray[next].Walkable) continue;
        PathNodeStruct& node = nodes[next];
        const uint32_t cost = GridGraphStruct::neighbourCosts[direction];
        if (node.pathID != pathHandler.pathId) {
            node = {pathHandler.pathId,       index, cost, g + cost, CalculateHScore(next),
                    PathNodeStruct::NotInHeap};
            pathHandler.binaryHeapStruct.Add(next);
        } else if (g + cost < node.g) {
            node.cost = cost;
            node.parentNodeIndex = index;
            UpdateRecursiveG(next);
        }
    }
}

// A shorter way to a node shortens the ways to all that were reached through it.
void PathSearch::UpdateRecursiveG(int index) {
    auto& nodes = pathHandler.pathNodeArray;
    nodes[index].g = nodes[index].cost + nodes[nodes[index].parentNodeIndex].g;
    pathHandler.binaryHeapStruct.Add(index);
    for (int direction = 0; direction < 8; direction++) {
        if (!gridGraph.gridNodeArray[index].HasConnectionInDirection(direction)) continue;
        const int next = index + gridGraph.neighbourOffsets[direction];
        if (nodes[next].parentNodeIndex == index && nodes[next].pathID == pathHandler.pathId)
            UpdateRecursiveG(next);
    }
}

uint32_t PathSearch::CalculateHScore(int index) const {
    const GridNodeStruct& node = gridGraph.gridNodeArray[index];
    const FP distance = std::abs(node.x - end.x) + std::abs(node.y - end.y);
    return static_cast<uint32_t>((distance * heuristicScaleFP).AsInt());
}

}  // namespace vobrk
