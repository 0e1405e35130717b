#include <benchmark/benchmark.h>

#include <random>

#include "engine/base/Text.h"
#include "engine/sim/paths/GridGraph.h"
#include "engine/sim/paths/PathSearch.h"

using namespace vobrk;

namespace {

// 128 x 128 cells, 20% of them walls.
GridGraph Grid() {
    std::mt19937 random(1);
    std::vector<std::string> rows(128, std::string(128, '.'));
    for (auto& row : rows) {
        for (char& cell : row) cell = random() % 5 == 0 ? '#' : '.';
    }
    return GridGraph(rows, {FP::Half, FP::Half});
}

// Searches between far apart cells of the large area; the others are single enclosed cells.
template <class Search>
void Run(benchmark::State& state, Search search) {
    const GridGraph grid = Grid();
    std::mt19937 random(2);
    auto pick = [&] {
        for (;;) {
            const int index = static_cast<int>(random() % grid.gridNodeArray.size());
            if (grid.gridNodeArray[index].Area ==
                grid.gridNodeArray[grid.GetNodeIndex({FP(64), FP(64)})].Area)
                return index;
        }
    };
    std::vector<std::pair<int, int>> ends(256);
    for (auto& [from, to] : ends) {
        from = pick();
        to = pick();
    }
    uint64_t hash = 0;
    size_t next = 0;
    for (auto _ : state) {
        auto [from, to] = ends[next++ % ends.size()];
        const int end = search(grid, from, to);
        if (next <= ends.size()) hash = hash * 31 + static_cast<uint64_t>(end);
    }
    state.SetLabel(Text("hash {0:016x}", hash));
}

// Searches without a goal in reach: each expands 502 nodes.
void ExpandNodes(benchmark::State& state) {
    Run(state, [](const GridGraph& grid, int from, int to) {
        PathSearch search(grid, to, FP::Half);
        return search.FindFar(from, INT32_MAX, 0, [] { return FP::One; });
    });
    state.counters["nodes"] =
        benchmark::Counter(static_cast<double>(state.iterations()) * 502, benchmark::Counter::kIsRate);
}

void FindPaths(benchmark::State& state) {
    Run(state, [](const GridGraph& grid, int from, int to) {
        PathSearch search(grid, to, 1);
        std::vector<LvVector2> path;
        search.Trace(search.FindEnd(from), path);
        return static_cast<int>(path.size());
    });
    state.counters["paths"] =
        benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}

BENCHMARK(ExpandNodes);
BENCHMARK(FindPaths);

}  // namespace
