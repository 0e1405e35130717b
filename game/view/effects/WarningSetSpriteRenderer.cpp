#include "game/view/effects/WarningSetSpriteRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/LockvaneExtensions.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/ShownTimeView.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "game/view/map/SpriteHeightSystem.h"

namespace vobrk {

using LockvaneExtensions::ToVector2;

namespace {

const Kinds<Component>::Of<CircleWarningSetSpriteRenderer> circle;
const Kinds<Component>::Of<LineWarningSetSpriteRenderer> line;
const Kinds<Component>::Of<RectWarningSetSpriteRenderer> rect;
const Kinds<Component>::Of<SectorWarningSetSpriteRenderer> sector;
const Kinds<Component>::Of<SpriteTypeWarningSetSpriteRenderer> sprite;

void Turn(SceneObject& object, FP degrees) { object.localRotation += degrees.AsFloat() - object.Rotation(); }

}  // namespace

void WarningSetSpriteRenderer::ReadFields(FieldReader& reader) { reader.Read("fill", effectSpriteRenderer); }

void WarningSetSpriteRenderer::SetSize(Vector2 size) {
    GetComponent<SpriteRenderer>()->size = size;
    if (effectSpriteRenderer) effectSpriteRenderer->size = size;
}

Vector2 WarningSetSpriteRenderer::Size() const { return GetComponent<SpriteRenderer>()->size; }

void WarningSetSpriteRenderer::Place(Vector2 size, const LvVector2& pos) {
    const Vector2 scale = Owner()->Scale();
    Owner()->localScale = {Owner()->localScale.x / scale.x, Owner()->localScale.y / scale.y};
    SetSize(size);
    Owner()->SetPosition(ToVector2(pos));
}

void WarningSetSpriteRenderer::PlayEffectAnim(float duration) {
    if (!effectSpriteRenderer) return;
    effectSpriteRenderer->Owner()->SetActive(true);
    begin = LockvaneManager::Time().AsDouble();
    fillTime = FillShare * duration;
    Fill(0);
}

void WarningSetSpriteRenderer::Update() {
    if (fillTime > 0) Fill(std::min(static_cast<float>(ShownTime() - begin) / fillTime, 1.0f));
}

void WarningSetSpriteRenderer::ResetObj() {
    fillTime = 0;
    if (effectSpriteRenderer) effectSpriteRenderer->Owner()->SetActive(false);
}

// Draws the marker over the ground on which the attacker stands, and under all figures.
void WarningSetSpriteRenderer::SetHeight(const PropertyHolder* holder, Vector2 pos) {
    auto* heights = holder ? holder->Owner()->GetComponent<SpriteHeightSystem>() : nullptr;
    const SpriteSortingLayer ground = heights ? heights->GetPosZ() : HeightTrigger::At(pos);
    const bool isRaised = ground != SpriteSortingLayer::Default;
    for (auto* renderer : Owner()->GetComponentsInChildren<SpriteRenderer>(true)) {
        SpriteSortingLayerUtil::SetSpriteSortingLayer(*renderer,
                                                      isRaised ? ground : SpriteSortingLayer::WalkShadow);
        renderer->sortingOrder = isRaised ? INT16_MIN : 0;
    }
}

void CircleWarningSetSpriteRenderer::SetWarning(FP diameter, const LvVector2& pos) {
    const float size = 1.26f * diameter.AsFloat();
    Place({size, size}, pos);
}

void CircleWarningSetSpriteRenderer::Fill(float share) {
    effectSpriteRenderer->Owner()->localScale = {share, share};
}

void LineWarningSetSpriteRenderer::SetWaning(FP lineLength, const LvVector2& pos, FP rot) {
    Place({lineLength.AsFloat(), 0.1f}, pos);
    Turn(*Owner(), rot);
}

void RectWarningSetSpriteRenderer::SetWarning(const LvVector2& size, const LvVector2& pos, FP rot) {
    Place(ToVector2(size) * 1.05f, pos);
    Turn(*Owner(), rot);
}

// Fills from one end to the other.
void RectWarningSetSpriteRenderer::Fill(float share) {
    effectSpriteRenderer->size = {Size().x * share, Size().y};
    effectSpriteRenderer->Owner()->localPosition = {Size().x * (share - 1) / 2, 0};
}

void SectorWarningSetSpriteRenderer::SetWarning(FP radius, const LvVector2& pos, int attackAngle) {
    const float size = 2 * radius.AsFloat();
    Place({size, size}, pos);
    Owner()->localRotation = 0;
    const float half = static_cast<float>(attackAngle) / 2;
    for (auto* renderer : Owner()->GetComponentsInChildren<SpriteRenderer>(true)) {
        renderer->OwnShading().startAngle = 360 - half;
        renderer->OwnShading().endAngle = half;
    }
    // Turns the two edges, which it finds by their names.
    for (auto [name, angle] : {std::pair{"startLine", -half}, std::pair{"endLine", half}}) {
        SceneObject* edge = Owner()->Find(name);
        if (!edge) continue;
        edge->localRotation = angle;
        edge->localScale = {radius.AsFloat(), 1};
    }
}

void SectorWarningSetSpriteRenderer::Fill(float share) {
    effectSpriteRenderer->Owner()->localScale = {share, share};
    effectSpriteRenderer->Owner()->SetActive(share < 1);
}

void SpriteTypeWarningSetSpriteRenderer::SetWarning(const PropertyHolder& holder) {
    auto* look = holder.Owner()->GetComponent<BaseCharacterRenderController>();
    const SpriteRenderer* body = look ? look->characterSpriteRenderer() : nullptr;
    if (!body || !body->sprite) return;
    Owner()->SetParent(holder.Owner());
    const Rect painted = body->Owner()->Place() * body->Painted();  // its sprite has wide margins
    Owner()->SetPosition({painted.x + painted.width, painted.y + painted.height});
}

}  // namespace vobrk
