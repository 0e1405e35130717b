#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<Canvas> registered;

struct State {
    std::vector<Ref<Canvas>> all;
    Ref<Canvas> master;
    Rect safeArea{0, 0, 1, 1};
};
Kept<State> state{Lifetime::Process};

}  // namespace

float Canvas::ScaleFor(Vector2 screen) {
    return screen.x / screen.y <= WidestByWidth ? screen.x / DesignSize.x : screen.y / DesignSize.y;
}

Canvas& Canvas::Master() {
    if (!state->master) {
        SceneObject* object = World::Create("MasterCanvas");
        World::KeepAcrossScenes(object);
        state->master = object->AddComponent<Canvas>();
    }
    return *state->master;
}

const std::vector<Ref<Canvas>>& Canvas::All() {
    auto& all = state->all;
    std::erase_if(all, [](auto& canvas) { return !canvas; });
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a->order < b->order; });
    return all;
}

void Canvas::SetSafeArea(Rect shares) { state->safeArea = shares; }
Rect Canvas::SafeArea() { return state->safeArea; }

void Canvas::ReadFields(FieldReader& reader) {
    reader.Read("order", order);
    Widget::ReadFields(reader);
}

void Canvas::OnEnable() { state->all.push_back(this); }
void Canvas::OnDisable() {
    std::erase_if(state->all, [this](auto& canvas) { return canvas == this; });
}

}  // namespace vobrk
