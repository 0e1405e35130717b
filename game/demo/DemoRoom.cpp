#include "game/demo/DemoRoom.h"

#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/base/Text.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<DemoRoom> registered;
}

void DemoRoom::ReadFields(FieldReader& reader) { reader.Read("rows", rows); }

void DemoRoom::Awake() {
    room = this;
    uint32_t chance = 7;
    auto variant = [&](const std::string& name, uint32_t count) {
        chance = chance * 1664525 + 1013904223;
        return SpriteAtlas::Find("Map/" + name + std::to_string(1 + (chance >> 16) % count));
    };
    auto floorLayer = static_cast<uint8_t>(SortingLayers::Find("Floor"));
    for (size_t row = 0; row < rows.size(); row++) {
        for (size_t column = 0; column < rows[row].size(); column++) {
            Vector2 place{column + 0.5f - rows[row].size() / 2.0f, rows.size() / 2.0f - row - 0.5f};
            DrawOrder wall{static_cast<uint8_t>(sortingLayer), static_cast<int>(-100 * (place.y - 0.5f))};
            bool isFace =
                row + 1 < rows.size() && rows[row + 1][column] == ' ';  // else one sees the wall's top
            char letter = rows[row][column];
            if (letter == 'T') {
                World::Instantiate("^^DemoTorch.prefab", Owner())->localPosition = place;
            } else if (letter == ' ') {
                tiles.push_back({place, variant("stone_floor_", 8), {}, {floorLayer, 0}});
            } else if (isFace) {
                tiles.push_back({place, variant("mossy_wall_", 4), {}, wall});
            } else {
                tiles.push_back({place, variant("stone_floor_", 8), {0.3f, 0.33f, 0.36f}, wall});
            }
        }
    }
}

void DemoRoom::Draw(SpriteBatch& batch, const Affine& place) {
    for (const Tile& tile : tiles) {
        batch.Add(*tile.sprite, place * Affine::Of(tile.place, 0), {.color = tile.color}, tile.order);
    }
}

std::string DemoRoom::Describe() const { return Text("{0} tiles", tiles.size()); }

bool DemoRoom::IsFree(Vector2 place) const {
    int row = static_cast<int>(std::floor(rows.size() / 2.0f - place.y));
    if (row < 0 || row >= static_cast<int>(rows.size())) return false;
    int column = static_cast<int>(std::floor(place.x + rows[row].size() / 2.0f));
    return column >= 0 && column < static_cast<int>(rows[row].size()) && rows[row][column] == ' ';
}

Vector2 DemoRoom::Walk(Vector2 from, Vector2 wanted) {
    if (!room || room->IsFree(wanted)) return wanted;
    if (room->IsFree({wanted.x, from.y})) return {wanted.x, from.y};
    if (room->IsFree({from.x, wanted.y})) return {from.x, wanted.y};
    return from;
}

}  // namespace vobrk
