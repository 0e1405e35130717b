#pragma once
#include <memory>

#include "engine/view/Sprite.h"
#include "engine/view/parts/Renderer.h"

namespace vobrk {

// Makes a body with only one picture look as if it moved.
struct SpritePose {
    float lift = 0;    // how much higher than it stands
    float growth = 0;  // the share by which it is taller
    float lean = 0;    // how far its top is to the right, as a share of its height
};

class SpriteRenderer : public Renderer {
public:
    std::shared_ptr<const Sprite> sprite;
    bool flipX = false;
    bool flipY = false;
    SpriteMode drawMode = SpriteMode::Simple;
    Vector2 size{1, 1};       // in the sliced and tiled modes
    bool isSeamless = false;  // tiled as if all such areas of the scene were one
    SpritePose pose;

    Rect Bounds() const;   // the upright box around it in the scene
    Rect Painted() const;  // the sprite without its empty edges, as its object sees it

    void Draw(SpriteBatch& batch, const Affine& place) override;
    std::string Describe() const override;

protected:
    // sprite ("atlas/name"), flipX, flipY, sliced or tiled ([width, height]), seamless
    void ReadFields(FieldReader& reader) override;
};

}  // namespace vobrk
