#include "game/core/EventDispatcher.h"

#include <benchmark/benchmark.h>

using namespace vobrk;

namespace {

struct Hearer : Object {
    int sum = 0;
    void Add(int amount) { sum += amount; }
};

// Items are listeners called.
void RaiseToMethods(benchmark::State& state) {
    EventDispatcher bus;
    std::vector<std::unique_ptr<Hearer>> hearers;
    for (int i = 0; i < state.range(0); i++) {
        bus.AddListener("GameEventOnSpeedChange7", On(hearers.emplace_back(new Hearer).get(), &Hearer::Add));
    }
    for (auto _ : state) bus.Dispatcher("GameEventOnSpeedChange7", 1);
    benchmark::DoNotOptimize(hearers.front()->sum);
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(RaiseToMethods)->Arg(1)->Arg(4)->Arg(64);

void RaiseToLambdas(benchmark::State& state) {
    EventDispatcher bus;
    int sum = 0;
    for (int i = 0; i < state.range(0); i++) {
        bus.AddListener("GameEventOnSpeedChange7", Listener<int>([&sum](int amount) { sum += amount; }));
    }
    for (auto _ : state) bus.Dispatcher("GameEventOnSpeedChange7", 1);
    benchmark::DoNotOptimize(sum);
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(RaiseToLambdas)->Arg(1)->Arg(4)->Arg(64);

}  // namespace
