#include "engine/view/parts/Stage.h"

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Renderer.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

struct State {
    std::unique_ptr<Screen> screen;
    SpriteBatch batch;
    std::vector<std::function<void(SpriteBatch&)>> fronts;
    std::vector<Renderer*> drawn;
    int drawCalls = 0;
    bool isClosed = false;
};
Kept<State> state{Lifetime::Process};

}  // namespace

void Stage::Open(std::unique_ptr<Screen> screen) {
    state->screen = std::move(screen);
    World::SetHasView(true);
    World::OnFrame(FramePhase::Input, [] { state->isClosed |= !state->screen->PollEvents(); });
    World::OnFrame(FramePhase::Draw, Draw);
}

bool Stage::HasScreen() { return state->screen != nullptr; }
bool Stage::IsClosed() { return state->isClosed; }
void Stage::Close() { state->isClosed = true; }
Screen& Stage::TheScreen() { return *state->screen; }
int Stage::DrawCalls() { return state->drawCalls; }
const std::vector<Renderer*>& Stage::Drawn() { return state->drawn; }
void Stage::AddFront(std::function<void(SpriteBatch&)> draw) { state->fronts.push_back(std::move(draw)); }

void Stage::DrawScene(SpriteBatch& batch, Screen& screen) {
    Camera* camera = Camera::Main();
    screen.Clear(camera ? camera->background : Color{0, 0, 0, 1});
    if (!camera) return;
    batch.SetView(screen, camera->ToScreen(screen.Size()));
    state->drawn = World::FindComponents<Renderer>();
    for (Renderer* renderer : state->drawn) {
        if (!renderer->IsEnabled()) continue;
        batch.SetGlow(renderer->IsGlowing());
        bool isFine = Contained("drawing", [&] { renderer->Draw(batch, renderer->Owner()->Place()); });
        if (!isFine) renderer->SetEnabled(false);  // it would fail again in every frame
        renderer->groupAlpha = 1;
    }
    state->drawn.clear();
    batch.SetGlow(false);
}

void Stage::Draw() {
    Screen& screen = *state->screen;
    SpriteBatch& batch = state->batch;
    if (screen.IsVisible()) {
        DrawScene(batch, screen);
        batch.SetView(screen);
        for (auto& draw : state->fronts) Contained("drawing", [&] { draw(batch); });
        state->drawCalls = batch.Draw(screen);
    }
    screen.Present();
}

std::string Stage::Describe() {
    std::string text;
    const SceneObject* last = nullptr;
    for (Renderer* renderer : World::FindComponents<Renderer>()) {
        if (!renderer->IsEnabled()) continue;
        const SceneObject* object = renderer->Owner();
        if (object != last) {
            std::string path = object->name;
            for (auto* parent = object->Parent(); parent; parent = parent->Parent())
                path = parent->name + "/" + path;
            Vector2 place = object->Position();
            text += Text("{0}{1} at {2:.2f}, {3:.2f}:", last ? "\n" : "", path, place.x, place.y);
            last = object;
        }
        text += " " + renderer->Describe();
    }
    return text + "\n";
}

}  // namespace vobrk
