#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/view/Sprite.h"
#include "engine/view/parts/Renderer.h"

namespace vobrk {

// The demo's floor and walls, drawn as rows of letters in its scene: '#' wall, 'T' torch, ' ' floor.
class DemoRoom : public Renderer {
public:
    // The nearest place to `wanted` that one gets to from `from` without hitting a wall.
    static Vector2 Walk(Vector2 from, Vector2 wanted);

    void Draw(SpriteBatch& batch, const Affine& place) override;
    std::string Describe() const override;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    struct Tile {
        Vector2 place;
        std::shared_ptr<const Sprite> sprite;
        Color color;
        DrawOrder order;
    };
    bool IsFree(Vector2 place) const;

    std::vector<std::string> rows;
    std::vector<Tile> tiles;
    inline static Ref<DemoRoom> room;
};

}  // namespace vobrk
