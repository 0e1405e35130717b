/*
 * Computes a sprite's sorting order from a position: its own, or that of a reference plus an
 * offset. Moving sprites do this in each LateUpdate. Static ones do it at the start or shortly
 * after SetIsStatic, and are disabled so that LateUpdate leaves them alone.
 */
#include "game/view/map/SpriteRendererSortingLayer.h"

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/core/OrvelTimerManager.h"

namespace vobrk {

static const Kinds<Component>::Of<SpriteRendererSortingLayer> registered;

void SpriteRendererSortingLayer::Data::SetLayer(SpriteRendererSortingLayer& layer) const {
    // Copied first, so that the delayed sorting in SetIsStatic already uses the new reference.
    layer.data = *this;
    layer.SetIsStatic(isStatic);
}

void SpriteRendererSortingLayer::ReadFields(FieldReader& reader) {
    reader.Read("isStatic", data.isStatic);
    reader.Read("reference", data.referenceTra);
    reader.Read("referenceOffset", data.referenceOffset);
}

void SpriteRendererSortingLayer::Start() {
    SetSortingOrder();
    if (data.isStatic) SetEnabled(false);
}

void SpriteRendererSortingLayer::SetReference(SceneObject* tra, float offset) {
    data.referenceTra = tra;
    data.referenceOffset = offset;
}

void SpriteRendererSortingLayer::SetReference(SpriteRendererSortingLayer* layer, float offset) {
    data.sortingLayerReference = layer;
    data.referenceOffset = offset;
}

void SpriteRendererSortingLayer::SetIsStatic(bool isStatic) {
    data.isStatic = isStatic;
    SetEnabled(!isStatic);
    // Sorts it a little later, since it may not be in its place yet.
    if (isStatic) OrvelTimerManager::Instance()->SetTimer([this] { SetSortingOrder(); }, 0.01, 1, 0, this);
}

float SpriteRendererSortingLayer::GetNum(const SceneObject& place) {
    const Vector2 position = place.Position();
    // Height counts ten times as much as x, which puts the right one of two level things in front.
    // At (2, 3) this is 28 and the order -2800; at (2, 2) it is 18 and -1800, drawn later.
    return 10 * position.y - position.x;
}

void SpriteRendererSortingLayer::SetSortingOrder() {
    auto* renderer = GetComponent<SpriteRenderer>();
    if (!renderer) return;
    const SceneObject* reference = data.referenceTra.Get();
    // An object set directly goes first. Otherwise this borrows the other's object, one step only,
    // and without one uses its own place.
    if (!reference && data.sortingLayerReference) {
        reference = data.sortingLayerReference->data.referenceTra.Get();
    }
    const float num = reference ? GetNum(*reference) + data.referenceOffset : GetNum(*Owner());
    renderer->sortingOrder = OrderOf(num);
}

}  // namespace vobrk
