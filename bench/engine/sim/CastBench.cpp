#include <benchmark/benchmark.h>
#include <box2d/b2_dynamic_tree.h>

#include <random>

#include "engine/sim/casts/FastPhysicsManager.h"

using namespace vobrk;

namespace {

class Field {
public:
    int Draw(int from, int to) { return from + static_cast<int>(random() % (to - from)); }
    LvVector2 Vector(int from, int to) {
        const int x = Draw(from, to), y = Draw(from, to);
        return {FP(x) / 1000, FP(y) / 1000};
    }
    std::vector<AABB> Boxes(int count, int least, int most) {
        std::vector<AABB> boxes;
        for (int i = 0; i < count; i++) {
            const LvVector2 center = Vector(-50000, 50000), size = Vector(least, most);
            boxes.emplace_back(center, size.x, size.y);
        }
        return boxes;
    }

private:
    std::mt19937 random{3};
};

// The same 2,000 boxes and 1,000 queries for our tree and for a widely used one in floats.
struct TreeWork {
    Field field;
    std::vector<AABB> boxes = field.Boxes(2000, 300, 1500);
    std::vector<AABB> queries = field.Boxes(1000, 500, 8000);
};

void TreeQuery(benchmark::State& state) {
    TreeWork work;
    DynamicTreeStruct tree;
    for (const AABB& box : work.boxes) tree.AddProxy(box, nullptr);
    int hits = 0;
    for (auto _ : state) {
        hits = 0;
        for (const AABB& query : work.queries) {
            tree.Query(query, [&](int) {
                hits++;
                return true;
            });
        }
        benchmark::DoNotOptimize(hits);
    }
    state.counters["hits"] = hits;
}
BENCHMARK(TreeQuery)->Unit(benchmark::kMicrosecond);

void TreeQueryBox2d(benchmark::State& state) {
    const auto convert = [](const AABB& box) {
        b2AABB result;
        result.lowerBound.Set(box.LowerBound.x.AsFloat(), box.LowerBound.y.AsFloat());
        result.upperBound.Set(box.UpperBound.x.AsFloat(), box.UpperBound.y.AsFloat());
        return result;
    };
    struct Counter {
        int hits = 0;
        bool QueryCallback(int) {
            hits++;
            return true;
        }
    } counter;
    TreeWork work;
    b2DynamicTree tree;
    for (const AABB& box : work.boxes) tree.CreateProxy(convert(box), nullptr);
    std::vector<b2AABB> queries;
    for (const AABB& query : work.queries) queries.push_back(convert(query));
    for (auto _ : state) {
        counter.hits = 0;
        for (const b2AABB& query : queries) tree.Query(&counter, query);
        benchmark::DoNotOptimize(counter.hits);
    }
    state.counters["hits"] = counter.hits;
}
BENCHMARK(TreeQueryBox2d)->Unit(benchmark::kMicrosecond);

// Ticks of a crowded battle: 200 of the items move, and 300 casts of all kinds are asked and answered.
void CastTick(benchmark::State& state) {
    Field field;
    FastPhysicsManager::Init();
    const int layers[] = {0x100, 0x400, 0x1000, 0x4000};
    FastPhysicsManager::SetDynamicTreeDic(layers);
    std::vector<FastPhysicsManager::Rect> rects;
    char item;
    for (int i = 0; i < state.range(0); i++) {
        rects.push_back(FastPhysicsManager::NewRect(reinterpret_cast<FastPhysicsItem*>(&item)));
        rects.back()->position = field.Vector(-50000, 50000);
        rects.back()->size = field.Vector(300, 1500);
        rects.back()->layer = 8 + i % 4 * 2;
        FastPhysicsManager::AddProxyInThread(*rects.back());
    }

    int64_t hits = 0, ticks = 0;
    const auto count = [&](const std::vector<FastPhysicsItem*>& items) { hits += items.size(); };
    for (auto _ : state) {
        for (int i = 0; i < 200; i++) {
            const LvVector2 move = field.Vector(-200, 200);
            rects[i]->position += move;
            FastPhysicsManager::MoveProxyInThread(*rects[i], move);
        }
        for (int i = 0; i < 300; i++) {
            const LvVector2 center = field.Vector(-50000, 50000);
            switch (i % 4) {
                case 0:
                    FastPhysicsManager::BoxCastAllInThread(center, {3, 3}, count, 0x1500);
                    break;
                case 1:
                    FastPhysicsManager::BoxCastAllInThread(center, {4, 1}, field.Draw(0, 360), count, 0x5400);
                    break;
                case 2:
                    FastPhysicsManager::CircleCastAllInThread(center, 3, count, 0x500);
                    break;
                default:
                    FastPhysicsManager::SectorCastAllInThread(center, 5, 30, 120, count, 0x1400);
            }
        }
        FastPhysicsManager::WorkOutAnswers();
        FastPhysicsManager::GiveAnswers();
        ticks++;
    }
    state.counters["hits_per_tick"] = static_cast<double>(hits) / ticks;
    rects.clear();
    FastPhysicsManager::Destroy();
}
BENCHMARK(CastTick)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);

}  // namespace
