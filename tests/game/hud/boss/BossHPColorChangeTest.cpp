#include "game/hud/boss/BossHPColorChange.h"

#include <gmock/gmock.h>

#include "game/config/tables/Settings.h"
#include "tests/game/config/TableRows.h"

using namespace vobrk;

namespace {

struct BossHPColorChangeTest : testing::Test {
    BossHPColorChangeTest() {
        LoadRows<BaseSettingConfig>(
            {{{"ID", "BossperHp"}, {"Value1", "1000"}}, {{"ID", "ExtralHpBorderCount"}, {"Value1", "200"}}});
    }
    // Layer and share of a boss that has lost that much, once the bar has come to rest.
    static std::pair<int, float> At(int total, int hp) {
        BossHPColorChange bar(total, total);
        bar.ChangeValue(hp);
        Play(bar, 2);
        return {bar.CurIndex(), bar.HpShare()};
    }
    static void Play(BossHPColorChange& bar, double seconds) {
        for (; seconds > 0; seconds -= 0.016) bar.Step(0.016f);
    }
};

TEST_F(BossHPColorChangeTest, ShowsHealthInLayers) {
    using testing::FloatEq;
    using testing::Pair;
    EXPECT_THAT(At(5000, 5000), Pair(5, FloatEq(1)));
    EXPECT_THAT(At(5000, 4000), Pair(4, FloatEq(1)));
    EXPECT_THAT(At(5150, 5150), Pair(5, FloatEq(1)));  // a small rest belongs to the top layer
    EXPECT_THAT(At(5150, 4500), Pair(5, FloatEq(500.0f / 1150)));
    EXPECT_THAT(At(5150, 3999), Pair(4, FloatEq(0.999f)));
    EXPECT_THAT(At(5300, 5150), Pair(6, FloatEq(0.5f)));  // a large one is a layer
    EXPECT_THAT(At(150, 75), Pair(1, FloatEq(0.5f)));
}

TEST_F(BossHPColorChangeTest, RunsThroughTheLayersBetweenAndDownAtTheEnd) {
    BossHPColorChange bar(3000, 3000);
    bar.ChangeValue(500);
    std::vector<int> seen{bar.CurIndex()};
    for (int i = 0; i < 120; i++) {
        bar.Step(0.016f);
        if (seen.back() != bar.CurIndex()) seen.push_back(bar.CurIndex());
    }
    EXPECT_THAT(seen, testing::ElementsAre(3, 2, 1));
    bar.ChangeValue(2500);
    Play(bar, 2);
    EXPECT_EQ(bar.CurIndex(), 3);

    bar.ChangeValue(-5);
    bar.ChangeValue(1000);  // too late
    Play(bar, 0.2);
    EXPECT_EQ(bar.HpShare(), 0);
    EXPECT_FALSE(bar.IsOver());
    Play(bar, 0.5);
    EXPECT_TRUE(bar.IsOver());
}

}  // namespace
