#include "game/core/Collections.h"

#include <gtest/gtest.h>

#include "engine/base/LocalRandom.h"
#include "engine/base/Ref.h"
#include "game/core/PluginUtils.h"

using namespace vobrk;

namespace {

struct Thing : Object {
    using Object::Die;
};

enum class Camp { None = 0, Camp_1 = 8, Camp_2 = 10 };

TEST(CollectionsTest, MergesWithoutRepeatsAndDeadReferences) {
    Thing x, y, z, dead;
    std::vector<Ref<Thing>> a = {&x, &y, &x, nullptr, &dead}, b = {&y, &z};
    dead.Die();
    EXPECT_EQ(Utils::ArrayMerge(a, b), (std::vector<Ref<Thing>>{&x, &y, &z}));
    EXPECT_EQ(Utils::ArrayMerge<int>({0, 1}, {1, 2}), (std::vector{0, 1, 2}));
    EXPECT_TRUE(Utils::ListEquals<int>({1, 1, 2}, {2, 1}));
    EXPECT_FALSE(Utils::ListEquals<int>({1, 1, 2}, {2, 1, 3}));
}

TEST(CollectionsTest, ReadsBothArrayFormsOfDesignData) {
    auto half = [](int value) { return value / 2.0; };
    EXPECT_EQ(Utils::ListConvertToArray(std::vector{7, 3}, 0, half), (std::vector{3.5, 1.5}));
    EXPECT_EQ(Utils::ListConvertToArray(std::vector{7, 3}, 1, half), (std::vector{3.5, 3.5, 3.5}));
    EXPECT_THROW(Utils::ListConvertToArray(std::vector{7, 3}, 2, half), std::invalid_argument);
}

TEST(CollectionsTest, FindsEnumeratorsByName) {
    EXPECT_EQ(Utils::ToEnum<Camp>("camp_2"), Camp::Camp_2);
    EXPECT_EQ(EnumName(Camp::Camp_1), "Camp_1");
    EXPECT_EQ(EnumName(static_cast<Camp>(9)), "");
    EXPECT_THROW(Utils::ToEnum<Camp>("Camp_3"), std::invalid_argument);
    EXPECT_THROW(Utils::ToEnum<Camp>(""), std::invalid_argument);
}

TEST(PluginUtilsTest, PicksByWeightAndDrawsByCell) {
    int weights[] = {200, 300, 500};
    EXPECT_EQ(PluginUtils::GetProbabilityIndex(weights, 199, -1), 0);
    EXPECT_EQ(PluginUtils::GetProbabilityIndex(weights, 200, -1), 1);
    EXPECT_EQ(PluginUtils::GetProbabilityIndex(weights, 1000, -1), -1);

    int drawn = PluginUtils::RandomOfCell(-3, 7, 0, 1000000);
    EXPECT_EQ(LocalRandom::RangeOf(621256917, 0, 1000000), drawn);
}

}  // namespace
