#include <benchmark/benchmark.h>

#include "engine/view/Sheet.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"

namespace vobrk {
namespace {

// A whole frame with 5,000 sprites on `sheets` sheets, sorted by depth. The screen is one
// pixel, so that hardly any painting is measured.
void FrameWithSprites(benchmark::State& state) {
    Stage::Open(Screen::InMemory(1, 1));
    World::Create("camera")->AddComponent<Camera>();
    std::vector<std::shared_ptr<Sprite>> sprites;
    for (int i = 0; i < state.range(0); i++) {
        auto sprite = std::make_shared<Sprite>();
        sprite->sheet = std::make_shared<Sheet>(Picture(64, 64, {255, 255, 255, 255}));
        sprite->onSheet = {0, 0, 64, 64};
        sprites.push_back(sprite);
    }
    for (int i = 0; i < 5000; i++) {
        SceneObject* body = World::Create("body");
        body->localPosition = {i % 100 - 50.0f, i / 100 - 25.0f};
        auto* renderer = World::Create("sprite", body)->AddComponent<SpriteRenderer>();
        renderer->sprite = sprites[i % sprites.size()];
        renderer->sortingLayer = static_cast<int>(i % sprites.size());
        renderer->sortingOrder = i * 7919 % 5000;
    }
    for (auto _ : state) World::Frame(0.016);
    state.counters["drawCalls"] = Stage::DrawCalls();
    World::Quit();
}
BENCHMARK(FrameWithSprites)->Arg(1)->Arg(4)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vobrk
