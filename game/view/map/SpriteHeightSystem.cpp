/*
 * Keeps a figure's sprites on the sorting layer of the ground it stands on. Enabled HeightTriggers
 * enter themselves in a list for the scene, and HeightTrigger::At searches it for the highest area
 * at a point. SpriteHeightSystem asks for this in LateUpdate but passes the layer on only when it
 * changes. Renderers that join in between get the current layer when they are added.
 */
#include "game/view/map/SpriteHeightSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/core/Collections.h"
#include "game/core/LayerName.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<HeightTrigger> trigger;
const Kinds<Component>::Of<SpriteHeightSystem> system;

Kept<std::vector<const HeightTrigger*>> triggers{Lifetime::Scene};

// These layers lie under every figure, or were chosen by the template.
bool KeepsLayer(const SpriteRenderer& renderer) {
    const std::string& name = SortingLayers::NameOf(renderer.sortingLayer);
    return name == "WalkShadow" || name == "Character";
}

}  // namespace

void HeightTrigger::ReadFields(FieldReader& reader) {
    std::string name;
    if (reader.Read("height", name)) height = Utils::ToEnum<SpriteSortingLayer>(name);
    reader.Read("size", size);
}

void HeightTrigger::OnEnable() { triggers->push_back(this); }
// The list holds bare pointers, so an area must leave it before it goes away.
void HeightTrigger::OnDisable() { std::erase(*triggers, this); }

SpriteSortingLayer HeightTrigger::At(Vector2 place) {
    // Areas below Default, such as Mountain0, never win. The order of the enum's values decides
    // what is higher.
    SpriteSortingLayer highest = SpriteSortingLayer::Default;
    for (const HeightTrigger* area : *triggers) {
        const Vector2 away = place - area->Owner()->Position();
        // The size is the full extent and the edges count: a size of 4 by 2 around (10, 5) covers
        // x from 8 to 12 and y from 4 to 6.
        const bool isInside = std::abs(away.x) <= area->size.x / 2 && std::abs(away.y) <= area->size.y / 2;
        if (isInside) highest = std::max(highest, area->height);
    }
    return highest;
}

std::vector<SpriteRenderer*> SpriteHeightSystem::spriteRendererList() const {
    std::vector<SpriteRenderer*> list;
    for (auto& renderer : renderers) {
        if (renderer) list.push_back(renderer.Get());
    }
    return list;
}

void SpriteHeightSystem::AddSpriteRenderer(const std::vector<SpriteRenderer*>& added) {
    for (SpriteRenderer* renderer : added) {
        // Asks for the list anew each time, so a renderer given twice in one call is also added
        // once.
        if (renderer && !Utils::ArrayContain(spriteRendererList(), renderer))
            renderers.emplace_back(renderer);
    }
    SetPosZ();
    if (onResetSpriteRenderer) onResetSpriteRenderer();
}

void SpriteHeightSystem::RemoveSpriteRenderer(const std::vector<SpriteRenderer*>& removed) {
    // Also drops entries whose renderer no longer exists.
    std::erase_if(renderers, [&](auto& one) { return !one || Utils::ArrayContain(removed, one.Get()); });
    if (onResetSpriteRenderer) onResetSpriteRenderer();
}

void SpriteHeightSystem::ResetSpriteRenderer() {
    renderers.clear();
    for (auto* renderer : Owner()->GetComponentsInChildren<SpriteRenderer>(true)) {
        // Lights keep the sorting layer they have.
        const bool isLight = renderer->Owner()->layer == static_cast<int>(LayerName::SpriteLight);
        if (!isLight) renderers.emplace_back(renderer);
    }
    SetPosZ();
    if (onResetSpriteRenderer) onResetSpriteRenderer();
}

void SpriteHeightSystem::ResetObj() {
    // A pooled figure must not call its last user's listener or start on its last ground.
    onResetSpriteRenderer = nullptr;
    height = SpriteSortingLayer::Default;
}

void SpriteHeightSystem::LateUpdate() {
    const SpriteSortingLayer now = HeightTrigger::At(Owner()->Position());
    // Stores the new height before comparing, since SetPosZ reads the field.
    if (std::exchange(height, now) != now) SetPosZ();
}

void SpriteHeightSystem::SetPosZ() {
    for (SpriteRenderer* renderer : spriteRendererList()) {
        if (!KeepsLayer(*renderer)) SpriteSortingLayerUtil::SetSpriteSortingLayer(*renderer, height);
    }
}

}  // namespace vobrk
