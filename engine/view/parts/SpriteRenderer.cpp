#include "engine/view/parts/SpriteRenderer.h"

#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SpriteRenderer> registered;
}

void SpriteRenderer::Draw(SpriteBatch& batch, const Affine& place) {
    if (!sprite) return;
    const float lean = flipX ? -pose.lean : pose.lean;
    const Affine moved = place * Affine{{1, 0}, {lean, 1 + pose.growth}, {0, pose.lift}};
    SpriteLook look{Faded(color), flipX, flipY, drawMode, size, ShadingNow()};
    if (isSeamless) {
        const Vector2 corner = place.origin - sprite->pivot * size;
        const Vector2 tile = sprite->size * (1 / sprite->pixelsPerUnit);
        look.start = {corner.x - std::floor(corner.x / tile.x) * tile.x,
                      corner.y - std::floor(corner.y / tile.y) * tile.y};
    }
    batch.Add(*sprite, moved, look, Order());
}

Rect SpriteRenderer::Bounds() const {
    if (!sprite) return {Owner()->Position().x, Owner()->Position().y, 0, 0};
    Rect box = sprite->Bounds();
    if (drawMode != SpriteMode::Simple) {
        box = {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
    }
    if (flipX) box.x = -box.x - box.width;
    if (flipY) box.y = -box.y - box.height;
    box.y += pose.lift;
    return Owner()->Place() * box;
}

Rect SpriteRenderer::Painted() const {
    if (!sprite) return {};
    if (!sprite->sheet) return sprite->Bounds();
    const Vector2 corner = sprite->trimmed - sprite->pivot * sprite->size;
    const float unit = 1 / sprite->pixelsPerUnit;
    return {corner.x * unit, corner.y * unit, sprite->onSheet.width * unit, sprite->onSheet.height * unit};
}

std::string SpriteRenderer::Describe() const { return sprite ? "[" + sprite->name + "]" : ""; }

void SpriteRenderer::ReadFields(FieldReader& reader) {
    Renderer::ReadFields(reader);
    std::string path;
    if (reader.Read("sprite", path)) sprite = SpriteAtlas::Find(path);
    reader.Read("flipX", flipX);
    reader.Read("flipY", flipY);
    if (reader.Read("sliced", size)) drawMode = SpriteMode::Sliced;
    if (reader.Read("tiled", size)) drawMode = SpriteMode::Tiled;
    reader.Read("seamless", isSeamless);
}

}  // namespace vobrk
