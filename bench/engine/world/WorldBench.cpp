#include <benchmark/benchmark.h>

#include "engine/world/World.h"

using namespace vobrk;

namespace {

template <int n>
struct Part : Component {
    int number = n;
};

template <int... n>
SceneObject* ObjectWithParts(std::integer_sequence<int, n...>) {
    SceneObject* object = World::Create("object");
    (object->AddComponent<Part<n>>(), ...);
    return object;
}

// What taking an instance from a pool costs the engine: switching it on, and off again.
void SwitchTenComponents(benchmark::State& state) {
    SceneObject* object = ObjectWithParts(std::make_integer_sequence<int, 10>());
    World::Frame(0.01);
    for (auto _ : state) {
        object->SetActive(false);
        object->SetActive(true);
    }
    World::Quit();
}
BENCHMARK(SwitchTenComponents);

void FindLastOfTenComponents(benchmark::State& state) {
    SceneObject* object = ObjectWithParts(std::make_integer_sequence<int, 10>());
    for (auto _ : state) benchmark::DoNotOptimize(object->GetComponent<Part<9>>());
    World::Quit();
}
BENCHMARK(FindLastOfTenComponents);

void FrameWithIdleComponents(benchmark::State& state) {
    for (int i = 0; i < 200; i++) ObjectWithParts(std::make_integer_sequence<int, 10>());
    World::Frame(0.01);
    for (auto _ : state) World::Frame(0.01);
    World::Quit();
}
BENCHMARK(FrameWithIdleComponents);

}  // namespace
