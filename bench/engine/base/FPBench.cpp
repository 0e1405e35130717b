#include <benchmark/benchmark.h>

#include <cmath>
#include <random>
#include <vector>

#include "engine/base/FP.h"

using namespace vobrk;

namespace {

constexpr int count = 65536;

template <class Number>
Number Make(int64_t raw) {
    if constexpr (std::is_same_v<Number, FP>)
        return FP::FromRaw(raw);
    else
        return FP::FromRaw(raw).AsDouble();
}
FP Root(FP value) { return FP::Sqrt(value); }
double Root(double value) { return std::sqrt(value); }

// Numbers of either sign and of every size that a battle has, from 0.0001 to 30,000.
template <class Number, class Operation>
void Run(benchmark::State& state, Operation operation) {
    std::mt19937_64 random(1);
    std::vector<Number> a(count), b(count), result(count);
    for (int i = 0; i < count; i++) {
        a[i] = Make<Number>(static_cast<int64_t>(random()) >> (16 + random() % 28));
        b[i] = Make<Number>(static_cast<int64_t>(random()) >> (16 + random() % 28));
    }
    for (auto _ : state) {
        for (int i = 0; i < count; i++) result[i] = operation(a[i], b[i]);
        benchmark::ClobberMemory();
    }
    state.counters["per_element"] = benchmark::Counter(
        count, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}

template <class Number>
void Multiply(benchmark::State& state) {
    Run<Number>(state, [](Number a, Number b) { return a * b; });
}
template <class Number>
void Divide(benchmark::State& state) {
    Run<Number>(state, [](Number a, Number b) { return a / b; });
}
template <class Number>
void SquareRoot(benchmark::State& state) {
    Run<Number>(state, [](Number a, Number) { return Root(a < 0 ? -a : a); });
}

BENCHMARK(Multiply<FP>);
BENCHMARK(Multiply<double>);
BENCHMARK(Divide<FP>);
BENCHMARK(Divide<double>);
BENCHMARK(SquareRoot<FP>);
BENCHMARK(SquareRoot<double>);

}  // namespace
