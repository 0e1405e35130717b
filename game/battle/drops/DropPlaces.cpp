#include "game/battle/drops/DropPlaces.h"

#include <span>

#include "engine/base/Kept.h"
#include "engine/base/LvRandom.h"
#include "game/battle/objects/BoxesOfTick.h"
#include "game/core/Conversions.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/LvPhysics2D.h"

namespace vobrk {

namespace {

constexpr uint32_t OfEachCell = UINT32_MAX;

Kept<BoxesOfTick> UsedAABBList{Lifetime::Scene};

// The cells around a spot, one ring after the other. Each ring is listed row by row, from below.
const std::vector<LvVector2>& CellsAround() {
    static const std::vector<LvVector2> all = [] {
        std::vector<LvVector2> cells;
        for (int ring = 1; ring <= 10; ring++) {
            for (int y = -ring; y <= ring; y++) {
                const int step = std::abs(y) == ring ? 1 : 2 * ring;
                for (int x = -ring; x <= ring; x += step) cells.push_back(LvVector2(x, y));
            }
        }
        return cells;
    }();
    return all;
}

// Looks for places around one spot, further out with each pass.
struct Placing {
    LvVector2 spot;
    int itemNum;
    FP distance;              // between two cells
    std::vector<AABB>* used;  // boxes already given away; null: only obstacles count
    std::vector<LvVector2> places;

    bool IsDone() const { return places.size() >= size_t(itemNum); }

    // Draws places from the free ones of the first `count` cells. If there are too few, it takes none, unless
    // `forceAdd` is set: then the rest lies on the spot itself.
    void Pass(LvVector2 boxCenter, LvVector2 boxSize, int count, bool forceAdd, uint32_t area) {
        const GridNodeStruct* node = AstarFindNode::GetNode(spot);
        if (!node || node->Area == 0) return places.assign(itemNum, spot);

        std::vector<LvVector2> free;
        const auto inTheWay = CollidersIn(boxCenter, boxSize);
        for (LvVector2 offset : std::span(CellsAround()).first(size_t(count))) {
            const LvVector2 cell = spot + offset * distance;
            const GridNodeStruct* cellNode = area == OfEachCell ? AstarFindNode::GetNode(cell) : nullptr;
            const uint32_t cellArea = cellNode ? cellNode->Area : area;
            const AABB box(cell, distance, distance);
            if (cellArea != node->Area || IsTaken(box, inTheWay)) continue;
            free.push_back(cell);
            if (used) used->push_back(box);
        }
        if (free.size() < size_t(itemNum) && !forceAdd) return;
        for (int i = 0; i < itemNum; i++) {
            if (free.empty()) {
                places.push_back(spot);
                continue;
            }
            const int drawn = LvRandom::Range(0, int(free.size()), RandomSeedType::Normal);
            places.push_back(free[drawn]);
            free.erase(free.begin() + drawn);
        }
    }

private:
    static std::vector<LvCollider2D*> CollidersIn(LvVector2 center, LvVector2 size) {
        auto colliders = LvPhysics2D::OverlapBoxAll(center, size, 0, CampManager::ObstacleMask);
        std::erase_if(colliders, [](LvCollider2D* collider) { return collider->isTrigger(); });
        return colliders;
    }
    bool IsTaken(const AABB& box, const std::vector<LvCollider2D*>& inTheWay) const {
        for (LvCollider2D* collider : inTheWay) {
            if (AABB::TestOverlap(Utils::GetLvCollider2DAABB(*collider), box)) return true;
        }
        if (!used) return false;
        for (const AABB& other : *used) {
            if (AABB::TestOverlap(box, other)) return true;
        }
        return false;
    }
};

void Ask(Utils::LegalPositions callBack, std::function<std::vector<LvVector2>()> calculate) {
    LvPhysics2D::Ask([callBack = std::move(callBack), calculate = std::move(calculate)] {
        return [callBack, places = calculate()] { callBack(places); };
    });
}

}  // namespace

namespace Utils {

LvVector2 GetWalkablePlace(LvVector2 spot) {
    if (AstarFindNode::GetPosArea(spot) != 0) return spot;
    const LvVector2 cell = LvVector2(LvMath::Floor(spot.x), LvMath::Floor(spot.y)) + LvVector2(FP::Half);
    for (LvVector2 offset : CellsAround()) {
        if (AstarFindNode::IsInsideWall(cell + offset)) return cell + offset;
    }
    return spot;
}

void GetItemPositionFromTreasure(LvVector2 treasurePos, int itemNum, LegalPositions callBack, uint32_t area) {
    Ask(std::move(callBack), [=] {
        Placing placing{treasurePos, itemNum, 1, nullptr, {}};
        if (itemNum <= 3) placing.Pass(treasurePos - LvVector2(0, 1), {3, 1}, 3, false, area);
        if (!placing.IsDone() && itemNum <= 8) placing.Pass(treasurePos, {3, 3}, 8, false, area);
        if (!placing.IsDone()) placing.Pass(treasurePos, {5, 5}, 24, true, OfEachCell);
        return placing.places;
    });
}

void GetTreasurePositionFromPropertyHolder(LvVector2 treasurePos, int itemNum, LegalPositions callBack) {
    Ask(std::move(callBack), [=] {
        Placing placing{treasurePos, itemNum, 1, nullptr, {}};
        placing.Pass(treasurePos, {5, 5}, 24, true, OfEachCell);
        return placing.places;
    });
}

void GetMaterialPositionFromPropertyHolder(LvVector2 pos, int itemNum, LegalPositions callBack) {
    Ask(std::move(callBack), [=] {
        const FP distance = ToMilliFP(700);
        auto square = [=](int cells) { return LvVector2(distance * cells); };
        Placing placing{pos, itemNum, distance, &UsedAABBList->Boxes(), {}};
        if (itemNum <= 6) placing.Pass(pos, square(3), 8, false, OfEachCell);
        if (!placing.IsDone() && itemNum <= 9) placing.Pass(pos, square(5), 24, false, OfEachCell);
        if (!placing.IsDone()) placing.Pass(pos, square(7), 48, true, OfEachCell);
        return placing.places;
    });
}

}  // namespace Utils

}  // namespace vobrk
