#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

#include "engine/base/AutoCacheData.h"
#include "engine/base/BlitableList.h"
#include "engine/base/FlexibleArray.h"
#include "engine/base/GenericBufferWindow.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/PriorityQueue1.h"
#include "engine/base/ResourcePool.h"
#include "engine/base/Turns.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::Pair;

namespace {

TEST(OrderedMapTest, IsWalkedInTheOrderOfAdding) {
    OrderedMap<std::string, int> map = {{"z", 1}, {"a", 2}};
    map["m"] = 3;
    map["z"] = 4;  // keeps its place
    EXPECT_FALSE(map.insert({"a", 9}).second);
    EXPECT_THAT(map, ElementsAre(Pair("z", 4), Pair("a", 2), Pair("m", 3)));

    EXPECT_EQ(map.erase(map.begin()->first), 1u);
    map["z"] = 5;  // comes last now
    const OrderedMap<std::string, int> copy = map;
    map.erase(map.find("a"));
    EXPECT_THAT(map, ElementsAre(Pair("m", 3), Pair("z", 5)));
    EXPECT_THAT(copy, ElementsAre(Pair("a", 2), Pair("m", 3), Pair("z", 5)));
    EXPECT_EQ(copy.at("a"), 2);
    EXPECT_THROW(map.at("a"), std::out_of_range);

    OrderedSet<int> set = {3, 1, 3, 2};
    set.erase(1);
    EXPECT_THAT(set, ElementsAre(3, 2));
}

TEST(BlitableListTest, CopiesShareItemsAndRoomGrowsByPowersOfTwo) {
    BlitableList<int> list(1);
    const BlitableList<int> copy = list;
    EXPECT_EQ(list.Capacity(), 16);
    for (int i = 0; i < 17; i++) list.Add(i);
    EXPECT_EQ(copy.Capacity(), 32);
    list.RemoveRange(3, 10);
    list.RemoveAtSwapBack(0);
    EXPECT_THAT(copy.ToArray(), ElementsAre(16, 1, 2, 13, 14, 15));
    list.Insert(7, 6);
    list.Insert(8, 0);
    EXPECT_THROW(list.Insert(9, 9), std::out_of_range);
    EXPECT_EQ(list.Pop(), 7);
    EXPECT_TRUE(list.Remove(2));
    EXPECT_FALSE(list.Remove(2));
    list.Reverse();
    EXPECT_THAT(copy.ToArray(), ElementsAre(15, 14, 13, 1, 16, 8));
    list.Fill(2, -1);
    list.Resize(3);
    EXPECT_THAT(copy.ToArray(), ElementsAre(-1, -1, 0));
    list.Dispose();
    EXPECT_FALSE(list.IsCreated());

    const BlitableArray<int> array(3), sameArray = array;
    array[1] = 5;
    EXPECT_THAT(sameArray.ToArray(), ElementsAre(0, 5, 0));
}

TEST(PriorityQueue1Test, RefusesEqualItems) {
    PriorityQueue1<int> queue([](int a, int b) { return a - b; });
    for (int item : {3, 1, 2}) queue.Enqueue(item);
    EXPECT_THROW(queue.Enqueue(2), std::invalid_argument);
    for (int item : {1, 2, 3}) EXPECT_EQ(queue.Dequeue(), item);
    EXPECT_THROW(queue.Dequeue(), std::out_of_range);
}

TEST(FlexibleArrayTest, IsAddressedFromItsOwnCorner) {
    FlexibleArray<int> grid(-2, 2, -1, 1);
    grid.SetDefaultValue(4);
    grid.At(-2, -1) = 1;
    grid.At(2, 1) = 2;
    EXPECT_EQ(grid.At(-2, -1) + grid.At(2, 1) + grid.At(-2, 0), 7);
    EXPECT_THROW(grid.At(3, 0), std::out_of_range);
    EXPECT_FALSE(grid.IsLegal(0, -2));
}

TEST(AutoCacheDataTest, ReusesTheValueThatWasNotAskedForTheLongest) {
    AutoCacheData<char, std::string> cache(
        2, [](char key) { return std::string(1, key); }, [](std::string old, char key) { return old + key; });
    for (char key : {'a', 'b', 'a', 'c'}) cache.Get(key);
    EXPECT_EQ(cache.Get('c'), "bc");
    EXPECT_EQ(cache.Get('a'), "a");
    EXPECT_EQ(cache.Get('b'), "bcb");
}

TEST(ResourcePoolTest, CleansWhatIsTakenAgain) {
    struct Item {
        int cleaned = 0;
        void CleanUp() { cleaned++; }
    };
    auto& pool = ResourcePool<Item>::GetPool();
    auto item = pool.GetNew();
    const int before = item->cleaned;
    const Item* same = item.get();
    pool.GiveBack(std::move(item));
    EXPECT_EQ(pool.Count(), 1);
    item = pool.GetNew();
    EXPECT_EQ(item.get(), same);
    EXPECT_EQ(item->cleaned, before + 1);
    pool.GiveBack(std::move(item));
    KeptBase::End(Lifetime::Scene);
    EXPECT_EQ(ResourcePool<Item>::GetPool().Count(), 0);

    ThreadSafeConcurrentBagPool<Item> shared([] { return std::make_unique<Item>(); });
    item = shared.GetNew();
    EXPECT_EQ(item->cleaned, 0);
    shared.GiveBack(std::move(item));
    EXPECT_EQ(shared.GetNew()->cleaned, 1);
    EXPECT_THROW(ThreadSafeConcurrentBagPool<Item>(nullptr), std::invalid_argument);
}

TEST(TurnsTest, CallsByNumberAndSkipsThoseThatRest) {
    Object a, b, c, late;
    auto gone = std::make_unique<Object>();
    Turns<Object> turns;
    std::vector<Object*> called;
    auto call = [&](const Object* rests = nullptr) {
        called.clear();
        turns.Call([&](Object& one) {
            called.push_back(&one);
            if (&one == &b) turns.Add(late, 0);  // has its turn in the next call
            if (&one == gone.get()) gone.reset();
            return &one != rests;
        });
        return called;
    };
    turns.Add(c, 7);
    turns.Add(*gone, 3);
    turns.Add(a, 3);
    turns.Add(b, 1);
    const Object* first = gone.get();
    EXPECT_EQ(call(&b), (std::vector<Object*>{&b, const_cast<Object*>(first), &a, &c}));
    EXPECT_EQ(call(), (std::vector<Object*>{&late, &a, &c}));
    turns.Add(b, 3);
    EXPECT_EQ(call(&late), (std::vector<Object*>{&late, &a, &b, &c}));
}

TEST(RingsTest, ComeBackToTheFirstSlotAndForgetTheOldest) {
    GenericBufferWindow<int> window(3);
    for (int i = 0; i < 4; i++) {
        window.Current() = i;
        window.MoveNext();
    }
    EXPECT_EQ(window.Previous(), 3);
    EXPECT_EQ(window.Current(), 1);

    LoopList<int> list(3);
    for (int i = 0; i < 5; i++) list.Add(i);
    EXPECT_EQ(list.Count(), 3);
    EXPECT_EQ(list[0], 2);
    EXPECT_EQ(list[2], 4);
}

}  // namespace
