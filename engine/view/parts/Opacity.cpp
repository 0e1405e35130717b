#include "engine/view/parts/Opacity.h"

#include "engine/base/Kinds.h"
#include "engine/view/parts/Renderer.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<Opacity> registered;

// A group within the group takes care of its own renderers.
void Fade(const SceneObject& object, float alpha, const Opacity* group) {
    auto* inner = object.GetComponent<Opacity>();
    if (inner && inner != group && inner->IsEnabled()) return;
    for (auto& component : object.Components()) {
        if (auto* renderer = ComponentCast<Renderer>(component.get())) renderer->groupAlpha = alpha;
    }
    for (int i = 0; i < object.ChildCount(); i++) Fade(*object.Child(i), alpha, group);
}

}  // namespace

void Opacity::LateUpdate() {
    float all = alpha;
    for (auto* object = isAlone ? nullptr : Owner()->Parent(); object; object = object->Parent()) {
        auto* outer = object->GetComponent<Opacity>();
        if (outer && outer->IsEnabled()) all *= outer->alpha;
    }
    if (all != 1 || isFaded) Fade(*Owner(), all, this);  // only a drawn frame resets groupAlpha
    isFaded = all != 1;
}

void Opacity::ReadFields(FieldReader& reader) {
    reader.Read("alpha", alpha);
    reader.Read("isAlone", isAlone);
}

}  // namespace vobrk
