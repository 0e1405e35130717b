#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/sim/DynamicTreeStruct.h"
#include "tests/engine/Fixed.h"

namespace vobrk {
namespace {

// A tree beside a plain list of the same boxes.
class DynamicTreeTest : public testing::Test {
protected:
    struct Item {
        AABB box;
        int proxy;
        uint64_t kinds;
    };

    int Draw(int from, int to) { return from + static_cast<int>(random() % (to - from)); }
    AABB DrawBox(int size) {
        LvVector2 center(Milli(Draw(-50000, 50000)), Milli(Draw(-50000, 50000)));
        return AABB(center, Milli(Draw(10, size)), Milli(Draw(10, size)));
    }
    void Add() {
        AABB box = DrawBox(3000);
        auto item = std::make_unique<Item>(Item{box, -1, uint64_t(1) << Draw(0, 64)});
        item->proxy = tree.AddProxy(box, item.get(), item->kinds);
        items.push_back(std::move(item));
    }

    template <class Meets, class Search>
    void ExpectSame(Meets meets, Search search, uint64_t kinds = DynamicTreeStruct::AllKinds) {
        std::vector<int> expected, found;
        for (auto& item : items) {
            if (item->kinds & kinds && meets(tree.GetFatAABB(item->proxy))) expected.push_back(item->proxy);
        }
        search([&](int proxy) {
            EXPECT_EQ(tree.Item<Item>(proxy).proxy, proxy);
            found.push_back(proxy);
            return true;
        });
        std::sort(expected.begin(), expected.end());
        std::sort(found.begin(), found.end());
        EXPECT_EQ(found, expected);
    }

    std::mt19937 random{7};
    DynamicTreeStruct tree;
    std::vector<std::unique_ptr<Item>> items;
};

TEST_F(DynamicTreeTest, FindsWhatAListFindsWhileBoxesComeMoveAndGo) {
    ExpectSame([](const AABB&) { return true; }, [&](auto visit) { tree.Query(DrawBox(1000), visit); });
    for (int i = 0; i < 300; i++) Add();
    for (int round = 0; round < 400; round++) {
        auto& item = items[Draw(0, static_cast<int>(items.size()))];
        switch (Draw(0, 5)) {
            case 0:
                Add();
                break;
            case 1:
                tree.RemoveProxy(item->proxy);
                item = std::move(items.back());
                items.pop_back();
                break;
            case 2:
                item->kinds = uint64_t(1) << Draw(0, 64);
                tree.SetKinds(item->proxy, item->kinds);
                break;
            default: {
                LvVector2 move(Milli(Draw(-400, 400)), Milli(Draw(-400, 400)));
                item->box = AABB(item->box.LowerBound + move, item->box.UpperBound + move);
                tree.MoveProxy(item->proxy, item->box, move);
                EXPECT_TRUE(tree.GetFatAABB(item->proxy).Contains(item->box));
            }
        }
        AABB area = DrawBox(20000);
        ExpectSame([&](const AABB& box) { return AABB::TestOverlap(box, area); },
                   [&](auto visit) { tree.Query(area, visit); });
        const uint64_t some = random() | uint64_t(random()) << 32;
        ExpectSame([&](const AABB& box) { return AABB::TestOverlap(box, area); },
                   [&](auto visit) { tree.Query(area, visit, some); }, some);
    }
}

TEST_F(DynamicTreeTest, StretchesALeafAheadOfAMoveThatLeavesIt) {
    int proxy = tree.AddProxy(AABB({0, 0}, 1, 1), nullptr);
    AABB first = tree.GetFatAABB(proxy);
    EXPECT_FALSE(tree.MoveProxy(proxy, AABB({FP::EN2, 0}, 1, 1), {FP::EN2, 0}));
    EXPECT_EQ(tree.GetFatAABB(proxy).UpperBound.x, first.UpperBound.x);

    FP move = Milli(300);
    EXPECT_TRUE(tree.MoveProxy(proxy, AABB({move, 0}, 1, 1), {move, 0}));
    EXPECT_EQ(tree.GetFatAABB(proxy).UpperBound.x, first.UpperBound.x + move * 3);
    EXPECT_EQ(tree.GetFatAABB(proxy).LowerBound.x, first.LowerBound.x + move);
}

TEST_F(DynamicTreeTest, FindsEveryBoxThatASegmentCrosses) {
    for (int i = 0; i < 200; i++) Add();
    for (int round = 0; round < 100; round++) {
        LvVector2 start = DrawBox(20).Center();
        LvVector2 end = DrawBox(20).Center();
        std::vector<int> found;
        tree.QuerySegment(start, end, [&](int proxy) {
            found.push_back(proxy);
            return true;
        });
        for (auto& item : items) {
            const AABB& box = tree.GetFatAABB(item->proxy);
            bool crosses = false;
            for (int i = 0; i <= 1000; i++) {
                LvVector2 point = start + (end - start) * Milli(i);
                crosses |= AABB::TestOverlap(box, AABB(point, point));
            }
            if (crosses) {
                EXPECT_EQ(std::count(found.begin(), found.end(), item->proxy), 1);
            }
        }
        EXPECT_LT(found.size(), 60u);  // and not just all of them
    }
}

}  // namespace
}  // namespace vobrk
