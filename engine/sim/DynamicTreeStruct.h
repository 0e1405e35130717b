#pragma once
#include <array>
#include <cstdint>
#include <cstdlib>
#include <vector>

#include "engine/base/AABB.h"

namespace vobrk {

// Finds the boxes that meet a box or a segment without looking at all of them. A leaf's box is larger than
// what it holds, so that small moves change nothing. The order of the results depends only on the changes
// made so far, never on addresses.
//
// Kinds are bits: a search for walls in a crowd skips branches that hold none.
class DynamicTreeStruct {
public:
    static constexpr uint64_t AllKinds = ~uint64_t(0);

    int AddProxy(const AABB& aabb, void* item, uint64_t kinds = AllKinds);
    void RemoveProxy(int proxyId);
    void SetKinds(int proxyId, uint64_t kinds);

    // False when the box is still inside the leaf's and nothing changed. Otherwise the new leaf box also
    // reaches ahead, in the direction of the move.
    bool MoveProxy(int proxyId, const AABB& aabb, const LvVector2& displacement);

    const AABB& GetFatAABB(int proxyId) const { return nodes[proxyId].box; }
    template <class T>
    T& Item(int proxyId) const {
        return *static_cast<T*>(nodes[proxyId].item);
    }

    // Calls visit(proxyId) for every leaf of one of these kinds whose box meets this one, touching included,
    // until it returns false.
    template <class Visit>
    void Query(const AABB& aabb, Visit&& visit, uint64_t kinds = AllKinds) const {
        Walk([&](const AABB& box) { return AABB::TestOverlap(box, aabb); }, visit, kinds);
    }

    // The same for the leaves whose boxes a segment meets, in no order along it.
    template <class Visit>
    void QuerySegment(const LvVector2& start, const LvVector2& end, Visit&& visit,
                      uint64_t kinds = AllKinds) const {
        AABB around(LvVector2::Min(start, end), LvVector2::Max(start, end));
        LvVector2 across(end.y - start.y, start.x - end.x);
        LvVector2 size(FP::FastAbs(across.x), FP::FastAbs(across.y));
        LvVector2 twice = start + start;
        auto meets = [&](const AABB& box) {
            if (!AABB::TestOverlap(box, around)) return false;
            // The box lies wholly on one side when its centre is further from the line than its corners
            // reach.
            FP distance = LvVector2::Dot(across, twice - box.LowerBound - box.UpperBound);
            return FP::FastAbs(distance) <= LvVector2::Dot(size, box.UpperBound - box.LowerBound);
        };
        Walk(meets, visit, kinds);
    }

private:
    static constexpr int none = -1;

    struct alignas(64) Node {
        AABB box;
        uint64_t kinds;      // of all below
        int child1, child2;  // none for a leaf
        int height;          // 0 for a leaf
        int parentOrNext;    // next: of the free nodes
        void* item;
        bool IsLeaf() const { return child1 == none; }
    };

    template <class Meets, class Visit>
    void Walk(const Meets& meets, Visit& visit, uint64_t kinds) const {
        std::array<int, 64> open;  // balance keeps any tree that fits into memory below this depth
        int count = 0;
        if (root != none) open[count++] = root;
        while (count > 0) {
            int index = open[--count];
            const Node& node = nodes[index];
            if (!(node.kinds & kinds) || !meets(node.box)) continue;
            if (node.IsLeaf()) {
                if (!visit(index)) return;
            } else {
                open[count++] = node.child1;
                open[count++] = node.child2;
            }
        }
    }

    int AllocateNode();
    void FreeNode(int index);
    void InsertLeaf(int leaf);
    void RemoveLeaf(int leaf);
    int FindSibling(const AABB& box) const;
    void RefreshUpwards(int index);
    int Balance(int index);
    int Raise(int child, int parent);
    void Replace(int parent, int oldChild, int newChild);

    std::vector<Node> nodes;
    int root = none;
    int freeList = none;
};

}  // namespace vobrk
