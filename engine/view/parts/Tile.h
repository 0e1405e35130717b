#pragma once
#include <compare>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/view/Sprite.h"

namespace vobrk {

class FieldReader;
class Tilemap;

// A place in a tilemap. Cells are sorted row by row, from the lowest upwards.
struct Cell {
    int x = 0, y = 0;

    bool operator==(const Cell&) const = default;
    auto operator<=>(Cell other) const { return std::pair(y, x) <=> std::pair(other.y, other.x); }
};

// What a cell shows.
struct TileData {
    std::shared_ptr<const Sprite> sprite;  // none: nothing
    Color color;
    Affine turn;  // turned and mirrored around the cell's middle
};

// Sprites that a cell shows one after the other, for ever.
struct TileAnimationData {
    std::vector<std::shared_ptr<const Sprite>> sprites;
    float speed = 1;  // how many a second
};

// What cells of a tilemap are filled with. A ".tile" file:
//     {"sprite": "Lands/grass_floor", "color": "#B0ACA0"}
// Other kinds register with Kinds<Tile>, are named by "kind" and have fields of their own. A tile keeps
// nothing for a cell: it is asked whenever one is refreshed.
class Tile : public Asset {
public:
    std::string name;  // its file's
    std::shared_ptr<const Sprite> sprite;
    Color color;

    virtual void GetTileData(Cell cell, const Tilemap& map, TileData& data) const;
    // False: the cell doesn't move.
    virtual bool GetTileAnimationData(Cell, const Tilemap&, TileAnimationData&) const { return false; }
    // Has the map redraw all that looks different since this cell has changed.
    virtual void RefreshTile(Cell cell, Tilemap& map) const;

    // sprite, color
    virtual void ReadFields(FieldReader& reader);
};

}  // namespace vobrk
