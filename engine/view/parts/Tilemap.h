#pragma once
#include <map>

#include "engine/view/parts/Renderer.h"
#include "engine/view/parts/Tile.h"

namespace vobrk {

// A grid of tiles. Cell 0, 0 has its lower left corner on the object. Only the part of a large map that is on
// the screen takes time.
class Tilemap : public Renderer {
public:
    std::vector<Cell> Cells() const;  // that have a tile, row by row from the lowest
    std::shared_ptr<Tile> GetTile(Cell cell) const;
    std::shared_ptr<const Sprite> GetSprite(Cell cell) const;  // the one that it shows now

    void SetTile(Cell cell, std::shared_ptr<Tile> tile);  // none: the cell is empty
    void SwapTile(const std::shared_ptr<Tile>& old, const std::shared_ptr<Tile>& tile);  // in all its cells
    void RefreshTile(Cell cell);
    void RefreshAllTiles();
    void Redraw(Cell cell);  // asks its tile what this one cell shows

    void Draw(SpriteBatch& batch, const Affine& place) override;
    std::string Describe() const override;

protected:
    // cell ([width, height] in units), tiles ({"g": "^^Grass.tile"}), rows (["ggg", "g g"], the highest
    // first), corner (the cell that the lowest row begins at)
    void ReadFields(FieldReader& reader) override;
    void Awake() override { RefreshAllTiles(); }

private:
    struct Filling {
        std::shared_ptr<Tile> tile;
        TileData data;
        TileAnimationData animation;
    };
    void Fill();
    void Reach(const Sprite& sprite, const Affine& turn);
    Vector2 MiddleOf(Cell cell) const { return {(cell.x + 0.5f) * size.x, (cell.y + 0.5f) * size.y}; }

    std::map<Cell, Filling> cells;
    Vector2 size{1, 1};  // of a cell
    Rect reach;          // around all that was ever shown, from the middle of its cell

    // As the template says it: a variant may change a part of this.
    std::map<char, std::shared_ptr<Tile>> tiles;
    std::vector<std::string> rows;
    Vector2 corner;
};

}  // namespace vobrk
