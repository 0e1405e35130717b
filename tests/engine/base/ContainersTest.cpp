#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

#include "engine/base/OrderedMap.h"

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

}  // namespace
