#include "game/view/effects/SectorArea.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "engine/view/Sheet.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/core/LayerUtil.h"
#include "game/lockstep/LvCollider2D.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SectorArea> area;
const Kinds<Component>::Of<SectorAreaView> view;

constexpr float DegreesPerRadian = 57.29578f;

// Whether the way points into a sector of this many degrees, whose middle is the direction.
bool IsWithin(Vector2 way, Vector2 direction, float angles) {
    const float lengths = std::hypot(way.x, way.y) * std::hypot(direction.x, direction.y);
    const float cosine = lengths < 1e-15f ? 1 : (way.x * direction.x + way.y * direction.y) / lengths;
    return std::acos(std::clamp(cosine, -1.0f, 1.0f)) * DegreesPerRadian < angles / 2;
}

uint8_t ByteOf(float share) { return static_cast<uint8_t>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255)); }

}  // namespace

void SectorAreaView::ReadFields(FieldReader& reader) { reader.Read("renderer", _renderer); }

void SectorAreaView::CreateSprite(float radius, float angle, Color color) {
    constexpr float pixelsPerUnit = 100;
    const int size = static_cast<int>(radius * 2 * pixelsPerUnit);
    const float middle = static_cast<float>(size) / 2, reach = static_cast<float>(size / 2);
    const Pixel filled{ByteOf(color.r), ByteOf(color.g), ByteOf(color.b), ByteOf(color.a)};
    Picture picture(size, size);
    for (int y = 0; y < size; y++) {
        for (int x = 0; x < size; x++) {
            const Vector2 way{static_cast<float>(x) - middle, static_cast<float>(y) - middle};
            if (std::hypot(way.x, way.y) <= reach && IsWithin(way, {1, 0}, angle)) picture.At(x, y) = filled;
        }
    }
    auto sprite = std::make_shared<Sprite>();
    sprite->name = "SectorArea";
    sprite->size = {static_cast<float>(size), static_cast<float>(size)};
    sprite->pixelsPerUnit = pixelsPerUnit;
    sprite->onSheet = {0, 0, sprite->size.x, sprite->size.y};
    sprite->sheet = std::make_shared<Sheet>(std::move(picture));
    _renderer->sprite = std::move(sprite);
}

void SectorArea::ReadFields(FieldReader& reader) {
    reader.Read("center", _centerTrans);
    reader.Read("direction", _dirTrans);
    reader.Read("angles", _angles);
    reader.Read("radius", _radius);
    reader.Read("view", _view);
    ReadColor(reader, "color", _viewColor);
}

void SectorArea::RefreshView() {
    if (_view) _view->CreateSprite(_radius, _angles, _viewColor);
}

Vector2 SectorArea::CenterPos() const { return _centerTrans->Position(); }

Vector2 SectorArea::Dir() const {
    const float angle = _dirTrans->Rotation() / DegreesPerRadian;
    return {std::cos(angle), std::sin(angle)};
}

bool SectorArea::IsInArea(Vector2 pos) const {
    const Vector2 way = pos - CenterPos();
    return std::hypot(way.x, way.y) < _radius && IsWithin(way, Dir(), _angles);
}

std::vector<SceneObject*> SectorArea::CanFindTargets(int layerMask) const {
    std::vector<SceneObject*> targets;
    for (LvCollider2D* collider : World::FindComponents<LvCollider2D>()) {
        SceneObject* object = collider->Owner();
        if (LayerUtil::GameObjectInLayerMask(object, layerMask) && IsInArea(object->Position())) {
            targets.push_back(object);
        }
    }
    return targets;
}

SceneObject* SectorArea::CanFindTarget(int layerMask) const {
    const std::vector<SceneObject*> targets = CanFindTargets(layerMask);
    return targets.empty() ? nullptr : targets.front();
}

}  // namespace vobrk
