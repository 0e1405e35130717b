#include <cmath>
#include <limits>

#include "engine/base/Kinds.h"
#include "engine/view/Sheet.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

constexpr float PixelsPerUnit = 24;  // the resolution of the ground's pictures

// Belongs to a camera. Sprites on the layer "Ground" never change, but up to six lie over each other. So this
// paints all that the camera can ever see of them into one picture when the scene begins.
class StillGround : public Component {
    void LateUpdate() override {
        if (!Stage::HasScreen()) return;
        SetEnabled(false);
        std::vector<SpriteRenderer*> pieces = World::FindComponents<SpriteRenderer>();
        const int layer = SortingLayers::Find("Ground");
        std::erase_if(pieces, [layer](auto* piece) { return piece->sortingLayer != layer; });
        const SceneObject* borders = GetComponent<Camera>()->borders.Get();
        if (!borders || pieces.empty()) return;
        constexpr float Beyond = 2;  // for the widest screens, and for a shaking camera
        const Vector2 size = borders->Scale() + Vector2{Beyond, Beyond} * 2;
        const Vector2 corner = borders->Position() - size * 0.5f;

        SceneObject* ground = World::Create("Ground");
        ground->SetPosition(corner);
        auto* renderer = ground->AddComponent<SpriteRenderer>();
        renderer->sprite = Paint(pieces, corner, size);
        const Rect bounds = renderer->sprite->Bounds();
        renderer->drawMode = SpriteMode::Sliced;  // aligned to whole pixels, like the tops of walls
        renderer->size = {bounds.width, bounds.height};
        renderer->sortingLayer = layer;
        renderer->sortingOrder = std::numeric_limits<int>::max();
        for (SpriteRenderer* piece : pieces) {
            const Rect box = piece->Bounds();
            const Vector2 low = Vector2{box.x, box.y} - corner, high = low + Vector2{box.width, box.height};
            const bool isWhole = low.x >= 0 && low.y >= 0 && high.x <= size.x && high.y <= size.y;
            if (isWhole) piece->SetEnabled(false);
        }
    }

    std::shared_ptr<Sprite> Paint(const std::vector<SpriteRenderer*>& pieces, Vector2 corner,
                                  Vector2 size) const {
        const Vector2 pixels{std::floor(size.x * PixelsPerUnit), std::floor(size.y * PixelsPerUnit)};
        const auto screen = Screen::InMemory(static_cast<int>(pixels.x), static_cast<int>(pixels.y), false);
        screen->Clear(GetComponent<Camera>()->background);
        SpriteBatch batch;
        batch.SetView(*screen, {{PixelsPerUnit, 0}, {0, PixelsPerUnit}, corner * -PixelsPerUnit});
        for (SpriteRenderer* piece : pieces) piece->Draw(batch, piece->Owner()->Place());
        batch.Draw(*screen);

        auto sprite = std::make_shared<Sprite>();
        sprite->name = "ground";
        sprite->size = pixels;
        sprite->pivot = {0, 0};
        sprite->pixelsPerUnit = PixelsPerUnit;
        sprite->sheet = std::make_shared<Sheet>(screen->Capture());
        sprite->sheet->isNearest = sprite->sheet->hasEdges = true;
        // Leaves out the outermost pixels, which are never seen.
        sprite->onSheet = {1, 1, pixels.x - 2, pixels.y - 2};
        sprite->trimmed = {1, 1};
        sprite->sheet->AddOpaque(sprite->onSheet);
        return sprite;
    }
};
const Kinds<Component>::Of<StillGround> registered;

}  // namespace

}  // namespace vobrk
