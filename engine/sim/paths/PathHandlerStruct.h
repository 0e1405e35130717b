#pragma once
#include <cstdint>
#include <vector>

namespace vobrk {

// What a search notes of one node of the grid.
struct PathNodeStruct {
    static constexpr uint16_t NotInHeap = 0xFFFF;

    uint32_t pathID = 0;  // the search that touched it last; the rest is only true for that one
    int32_t parentNodeIndex = -1;
    uint32_t cost = 0;  // of the step from its parent
    uint32_t g = 0;     // cost from the start
    uint32_t h = 0;     // estimate to the end
    uint16_t heapIndex = NotInHeap;
};

// The open nodes of a search, the most promising on top: a heap with four children to a node. How it treats
// ties decides which of two equal paths is found; nodes that move up and nodes that move down are treated
// differently.
class BinaryHeapStruct {
public:
    explicit BinaryHeapStruct(std::vector<PathNodeStruct>& pathNodeArray) : nodes(pathNodeArray) {}

    bool IsEmpty() const { return heap.empty(); }
    void Clear() { heap.clear(); }

    // Puts the node in, or moves it up after its costs have fallen.
    void Add(int node) {
        uint32_t position = nodes[node].heapIndex;
        if (position == PathNodeStruct::NotInHeap) {
            position = static_cast<uint32_t>(heap.size());
            heap.emplace_back();
        }
        const Tuple moved{nodes[node].g + nodes[node].h, nodes[node].g, node};
        while (position > 0) {
            const uint32_t parent = (position - 1) / D;
            const Tuple& above = heap[parent];
            if (moved.F > above.F || (moved.F == above.F && moved.g <= above.g)) break;
            Put(position, above);
            position = parent;
        }
        Put(position, moved);
    }

    int Remove() {
        const int top = heap[0].index;
        nodes[top].heapIndex = PathNodeStruct::NotInHeap;
        const Tuple moved = heap.back();
        heap.pop_back();
        if (heap.empty()) return top;
        const uint32_t count = static_cast<uint32_t>(heap.size());
        for (uint32_t position = 0;;) {
            uint32_t chosen = position;
            uint64_t least = moved.Order();
            const uint32_t first = position * D + 1;
            for (uint32_t child = first; child < first + D && child < count; child++) {
                if (heap[child].Order() >= least) continue;
                least = heap[child].Order();
                chosen = child;
            }
            Put(position, chosen == position ? moved : heap[chosen]);
            if (chosen == position) return top;
            position = chosen;
        }
    }

private:
    static constexpr uint32_t D = 4;
    struct Tuple {
        uint32_t F = 0;  // g + h
        uint32_t g = 0;
        int32_t index = 0;
        uint64_t Order() const { return uint64_t{F} << 32 | g; }
    };
    void Put(uint32_t position, const Tuple& tuple) {
        heap[position] = tuple;
        nodes[tuple.index].heapIndex = static_cast<uint16_t>(position);
    }

    std::vector<PathNodeStruct>& nodes;
    std::vector<Tuple> heap;
};

// The memory of a search, used again by the next one.
struct PathHandlerStruct {
    std::vector<PathNodeStruct> pathNodeArray;
    BinaryHeapStruct binaryHeapStruct{pathNodeArray};
    uint32_t pathId = 0;

    // Nothing is cleared: a node of an earlier search is known by its id.
    void Begin(size_t nodeLength) {
        if (pathNodeArray.size() < nodeLength || ++pathId == 0) {
            pathNodeArray.assign(nodeLength, {});
            pathId = 1;
        }
        binaryHeapStruct.Clear();
    }
};

}  // namespace vobrk
