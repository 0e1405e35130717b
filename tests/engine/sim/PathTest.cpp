#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <random>

#include "engine/base/AsyncUpdate.h"
#include "engine/base/Jobs.h"
#include "engine/base/LvRandom.h"
#include "engine/sim/paths/JobFunnel.h"
#include "engine/sim/paths/JobPathFindManager.h"
#include "engine/sim/paths/PathSearch.h"

using namespace vobrk;

namespace {

using Path = std::vector<LvVector2>;

const LvVector2 corner{FP::Half, FP::Half};  // centre of cell (0, 0), so that cell (x, y) begins at (x, y)

LvVector2 At(double x, double y) { return {FP::FromDouble(x), FP::FromDouble(y)}; }

std::vector<std::string> RandomRows(int size, int wallPercent, unsigned seed) {
    std::mt19937 random(seed);
    std::vector<std::string> rows(size, std::string(size, '.'));
    for (auto& row : rows) {
        for (char& cell : row) cell = static_cast<int>(random() % 100) < wallPercent ? '#' : '.';
    }
    return rows;
}

// Whether the straight way between two points stays in free cells; touching a wall is allowed.
bool IsFree(const GridGraphStruct& grid, LvVector2 from, LvVector2 to) {
    for (int i = 0; i <= 200; i++) {
        const double x = from.x.AsDouble() + (to.x - from.x).AsDouble() * i / 200;
        const double y = from.y.AsDouble() + (to.y - from.y).AsDouble() * i / 200;
        bool free = false;
        for (double dx : {-1e-4, 1e-4}) {
            for (double dy : {-1e-4, 1e-4}) {
                const GridCell cell{static_cast<int>(std::floor(x + dx)),
                                    static_cast<int>(std::floor(y + dy))};
                free |= grid.GetNodeIndex(cell) >= 0 && grid.gridNodeArray[grid.GetNodeIndex(cell)].Walkable;
            }
        }
        if (!free) return false;
    }
    return true;
}

class PathTest : public testing::TestWithParam<int> {
protected:
    void SetUp() override {
        Jobs::SetWorkers(GetParam());
        LvRandom::Init(7);
    }
    void TearDown() override {
        JobPathFindManager::Destroy();
        Jobs::SetWorkers(0);
        IsAsyncUpdate = true;
    }
};
INSTANTIATE_TEST_SUITE_P(InlineAndThreaded, PathTest, testing::Values(0, 8));

}  // namespace

TEST(GridGraphTest, NumbersAreasAndFollowsChanges) {
    GridGraph grid({".......", ".#####.", ".#...#.", ".#...#.", ".#...#.", ".#####.", "......."}, corner);
    auto area = [&](int x, int y) { return grid.gridNodeArray[grid.GetNodeIndex(GridCell{x, y})].Area; };
    EXPECT_EQ(area(0, 0), 1u);
    EXPECT_EQ(area(1, 1), 0u);
    EXPECT_EQ(area(3, 3), 2u);
    EXPECT_EQ(grid.allAera, (std::set<uint32_t>{0, 1, 2}));
    EXPECT_EQ(grid.GetNodeIndex(At(-0.1, 3)), -1);
    EXPECT_EQ(grid.GetNodeIndex(At(7.2, 3)), -1);
    EXPECT_EQ(grid.GetNodeIndex(At(6.9, 0.1)), 6);

    GridGraph large = grid.ForLargeBodies();
    auto isFree = [](const GridGraph& in, int x, int y) {
        return in.gridNodeArray[in.GetNodeIndex(GridCell{x, y})].Walkable;
    };
    EXPECT_TRUE(isFree(large, 3, 3));
    EXPECT_FALSE(isFree(large, 2, 3));

    grid.SetWalkable(At(3, 1), At(4, 2), true, true);  // a door
    EXPECT_EQ(area(3, 3), 1u);
    EXPECT_EQ(grid.AreaOriginal[grid.GetNodeIndex(GridCell{3, 3})], 2u);
    grid.SetWalkable(At(2, 2), At(3, 3), false, false);
    large.Follow(grid, At(2, 2), At(3, 3), false);
    EXPECT_EQ(area(2, 2), 1u);
    EXPECT_FALSE(isFree(grid, 2, 2));
    EXPECT_TRUE(isFree(grid, 3, 2));
    EXPECT_FALSE(isFree(large, 3, 3));

    EXPECT_THROW(GridGraph({"..", "."}, corner), std::runtime_error);
    EXPECT_THROW(GridGraph({".x"}, corner), std::runtime_error);
    EXPECT_THROW(GridGraph(std::vector<std::string>(256, std::string(256, '.')), corner), std::runtime_error);
}

TEST(BinaryHeapTest, TiesGoUpByLargerAndDownBySmallerCost) {
    std::vector<PathNodeStruct> nodes(8);
    BinaryHeapStruct heap(nodes);
    auto add = [&](int node, uint32_t g, uint32_t h) {
        nodes[node].g = g;
        nodes[node].h = h;
        heap.Add(node);
    };
    add(0, 10, 90);
    add(1, 30, 70);  // equal, but farther on: to the top
    add(2, 20, 80);
    add(3, 5, 95);
    add(4, 0, 200);
    EXPECT_EQ(heap.Remove(), 1);
    EXPECT_EQ(heap.Remove(), 3);
    add(4, 0, 50);  // has become better where it is
    EXPECT_EQ(heap.Remove(), 4);
    EXPECT_EQ(heap.Remove(), 0);
    EXPECT_EQ(heap.Remove(), 2);
    EXPECT_TRUE(heap.IsEmpty());
}

TEST(JobFunnelTest, KeepsOnlyTheCornersAndNeverGoesThroughWalls) {
    int turning = 0;
    for (unsigned seed = 0; seed < 60; seed++) {
        GridGraph grid(RandomRows(24, 25, seed), corner);
        std::mt19937 random(seed);
        for (int i = 0; i < 40; i++) {
            const int from = static_cast<int>(random() % grid.gridNodeArray.size());
            const int to = static_cast<int>(random() % grid.gridNodeArray.size());
            const auto &start = grid.gridNodeArray[from], &end = grid.gridNodeArray[to];
            if (from == to || start.Area == 0 || start.Area != end.Area) continue;
            PathSearch search(grid, to, 1);
            Path path;
            search.Trace(search.FindEnd(from), path);
            Path smooth = path;
            JobFunnel::Apply(grid, smooth);
            ASSERT_EQ(smooth.front(), path.front());
            ASSERT_EQ(smooth.back(), path.back());
            turning += smooth.size() > 2;
            for (size_t k = 0; k + 1 < smooth.size(); k++) {
                ASSERT_TRUE(IsFree(grid, smooth[k], smooth[k + 1]))
                    << "seed " << seed << " from " << from << " to " << to;
            }
        }
    }
    EXPECT_GT(turning, 500);

    GridGraph open({"...", "...", "..."}, corner);
    Path straight{At(0.5, 0.5), At(1.5, 0.5), At(2.5, 0.5)};
    JobFunnel::Apply(open, straight);
    EXPECT_EQ(straight, (Path{At(0.5, 0.5), At(2.5, 0.5)}));
}

TEST(JobFunnelTest, StepsPastABlockedCornerGoThroughTheCorner) {
    GridGraph grid({"...", "...", ".#."}, corner);
    grid.gridNodeArray[0].gridFlags |= 1 << 5;  // a grid for bodies that slip past corners
    grid.gridNodeArray[4].gridFlags |= 1 << 4;
    Path path{At(0.5, 0.5), At(1.5, 1.5), At(2.5, 0.5)};
    JobFunnel::Apply(grid, path);
    ASSERT_EQ(path.size(), 4u);
    EXPECT_LT(LvVector2::Distance(path[1], At(1, 1)), FP::EN3);
    EXPECT_LT(LvVector2::Distance(path[2], At(2, 1)), FP::EN3);
}

TEST_P(PathTest, AnswersBeforeTheNextTickInTheOrderOfAsking) {
    GridGraph grid(RandomRows(60, 20, 3), corner), large = grid.ForLargeBodies();
    JobPathFindManager::Init({&grid, &large});
    std::vector<Path> answers(200);
    std::vector<int> order;
    std::mt19937 random(5);
    for (int i = 0; i < 200; i++) {
        const LvVector2 start = At(random() % 600 / 10.0, random() % 600 / 10.0);
        const LvVector2 end = At(random() % 600 / 10.0, random() % 600 / 10.0);
        auto answer = [&, i](const Path& path) {
            answers[i] = path;
            order.push_back(i);
        };
        const int mask = i % 7 ? 1 : 2, modifier = i % 2;
        if (i % 4 == 0) JobPathFindManager::StartPath(start, end, mask, false, answer, modifier);
        if (i % 4 == 1) JobPathFindManager::StartABRandomPath(start, end, mask, false, answer, modifier);
        if (i % 4 == 2) JobPathFindManager::StartRandomPath(start, end, mask, false, answer, modifier);
        if (i % 4 == 3) JobPathFindManager::FleePath(start, end, 5000, mask, false, answer, modifier);
    }
    EXPECT_TRUE(order.empty());
    JobPathFindManager::RunJob();
    grid.SetWalkable(corner, At(60, 60), false, true);  // too late for these searches
    JobPathFindManager::UpdateGridGraph();
    EXPECT_TRUE(order.empty());
    JobPathFindManager::RunAfterJob();
    std::vector<int> expected(200);
    std::iota(expected.begin(), expected.end(), 0);
    EXPECT_EQ(order, expected);

    uint64_t hash = 0;
    for (const Path& path : answers) {
        for (LvVector2 point : path) {
            hash = (hash ^ static_cast<uint64_t>(point.x.RawValue())) * 0x100000001b3;
            hash = (hash ^ static_cast<uint64_t>(point.y.RawValue())) * 0x100000001b3;
        }
        hash = hash * 31 + path.size();
    }
    static uint64_t hashOfTheOther = hash;
    EXPECT_EQ(hash, hashOfTheOther) << "the paths depend on the number of threads";
}

TEST_P(PathTest, AFleeingBodyAimsBeyondTheWallsAndStaysInside) {
    GridGraph grid(std::vector<std::string>(12, std::string(12, '.')), corner);
    JobPathFindManager::Init({&grid});
    for (LvVector2 enemy : {At(5, 2), At(9, 5), At(5.5, 5.5), At(2, 8), At(0.5, 0.5)}) {
        Path way;
        auto take = [&](const Path& path) { way = path; };
        JobPathFindManager::FleePath(At(5.5, 5.5), enemy, 4000, 1, true, take, 0);
        ASSERT_GT(way.size(), 1);
        if (enemy == At(5.5, 5.5)) continue;
        EXPECT_GT(LvVector2::Distance(way.back(), enemy), LvVector2::Distance(At(5.5, 5.5), enemy));
    }
}

TEST_P(PathTest, AnswersInsideTheCallWhenAskedToAndNothingWithoutAWay) {
    GridGraph grid({"...#..", "...#..", "...#.."}, corner);
    JobPathFindManager::Init({&grid});
    int calls = 0;
    Path answer;
    auto take = [&](const Path& path) {
        calls++;
        answer = path;
    };
    JobPathFindManager::StartPath(At(0.2, 0.3), At(2.9, 2.7), 1, true, take,
                                  JobPathFindManager::FunnelModifier);
    EXPECT_EQ(answer, (Path{At(0.2, 0.3), At(2.9, 2.7)}));  // the very points, not their cells' centres
    IsAsyncUpdate = false;
    JobPathFindManager::StartPath(At(0.2, 0.3), At(0.9, 2.7), 1, false, take, 0);
    EXPECT_EQ(answer.size(), 3u);

    JobPathFindManager::StartPath(At(0.2, 0.3), At(0.7, 0.7), 1, false, take, 0);  // the same cell
    EXPECT_EQ(answer.size(), 0u);
    JobPathFindManager::StartPath(At(0.2, 0.3), At(9, 0), 1, false, take, 0);  // outside
    EXPECT_EQ(answer.size(), 0u);
    JobPathFindManager::StartPath(At(0.2, 0.3), At(2.5, 0), 2, false, take, 0);  // no such grid
    EXPECT_EQ(answer.size(), 0u);
    EXPECT_EQ(calls, 5);

    JobPathFindManager::StartPath(At(2.5, 1.5), At(5.5, 1.5), 1, false, take, 0);
    EXPECT_EQ(answer.size(), 0u);
    grid.SetWalkable(At(3, 0), At(4, 3), true, true);
    JobPathFindManager::StartPath(At(2.5, 1.5), At(5.5, 1.5), 1, false, take, 0);
    EXPECT_EQ(answer.size(), 0u);
    JobPathFindManager::UpdateGridGraph();
    JobPathFindManager::StartPath(At(2.5, 1.5), At(5.5, 1.5), 1, false, take, 0);
    EXPECT_EQ(answer.size(), 4u);
}

TEST_P(PathTest, OnlyPathsWithAChoiceDrawARandomNumberAndCallbacksMayAskAgain) {
    GridGraph grid(RandomRows(20, 0, 0), corner);
    JobPathFindManager::Init({&grid});
    auto draw = [] { return LvRandom::Range(0, 1 << 30, RandomSeedType::Normal); };
    const int first = draw(), second = draw();
    LvRandom::Init(7);
    int answers = 0;
    auto askAgain = [&](const Path&) {
        answers++;
        JobPathFindManager::StartPath(
            At(1, 1), At(9, 9), 1, false, [&](const Path&) { answers++; }, 0);
    };
    JobPathFindManager::StartPath(At(1, 1), At(9, 9), 1, false, askAgain, 0);
    EXPECT_EQ(draw(), first);
    LvRandom::Init(7);
    JobPathFindManager::StartRandomPath(At(1, 1), At(9, 9), 1, false, askAgain, 0);
    EXPECT_EQ(draw(), second);
    for (int expected : {2, 4}) {
        JobPathFindManager::RunJob();
        JobPathFindManager::RunAfterJob();
        EXPECT_EQ(answers, expected);
    }
}
