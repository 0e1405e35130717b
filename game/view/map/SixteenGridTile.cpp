/*
 * Draws painted ground whose tiles meet at the corners of cells. SixteenGridData, a component
 * beside the map, holds the painted cells, and SixteenGridTile turns four of them into a number
 * from 0 to 15 that selects the sprite. Where all four are painted, a variant from a second list
 * may take its place.
 */
#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/view/parts/Tilemap.h"
#include "game/core/PluginUtils.h"
#include "game/view/map/EmptySprites.h"
#include "game/view/map/TileSprites.h"

namespace vobrk {

namespace {

// Lists the cells of a map that count as painted.
class SixteenGridData : public Component {
public:
    // The binary search relies on the order that ReadFields has made.
    bool Contains(int x, int y) const { return std::ranges::binary_search(v3IntList, Cell{x, y}); }

protected:
    // cells ([[x, y], ...])
    void ReadFields(FieldReader& reader) override {
        ReadCells(reader, "cells", v3IntList);
        std::ranges::sort(v3IntList);
    }

private:
    std::vector<Cell> v3IntList;
};
const Kinds<Component>::Of<SixteenGridData> data;

// Chooses its sprite by the four cells around its upper left corner: which of them are painted.
class SixteenGridTile : public Tile {
public:
    void GetTileData(Cell cell, const Tilemap& map, TileData& data) const override {
        // Stays when the map has no list of painted cells, and equals the sprite for none painted.
        data.sprite = spriteArray[0];
        data.color = color;
        auto* cells = map.GetComponent<SixteenGridData>();
        if (!cells) return;
        auto painted = [&](int x, int y) { return cells->Contains(cell.x + x, cell.y + y); };
        // Each cell is one bit: above 1, upper left 2, the cell itself 4, left 8. If only the cell
        // and its left neighbour are painted, the code is 12.
        const int code = painted(0, 1) + 2 * painted(-1, 1) + 4 * painted(0, 0) + 8 * painted(-1, 0);
        // Only fully painted surroundings have variants; -1 keeps the sprite from spriteArray.
        const int variant = code < 15 ? -1
                                      : PluginUtils::GetProbabilityIndex(
                                            fullSpriteProbabilityArray,
                                            PluginUtils::RandomOfCell(cell.x, cell.y, 0, 1000), -1);
        data.sprite = variant < 0 ? spriteArray[code] : fullSpriteArray[variant];
    }

    void ReadFields(FieldReader& reader) override {
        Tile::ReadFields(reader);
        ReadSprites(reader, "spriteArray", spriteArray);
        // The code indexes this list unchecked, so all sixteen must be there.
        if (spriteArray.size() != 16) reader.Fail("a sprite for each of the 16 neighbourhoods expected");
        ReadSprites(reader, "fullSpriteArray", fullSpriteArray);
        reader.Read("fullSpriteProbabilityArray", fullSpriteProbabilityArray);
        if (fullSpriteProbabilityArray.size() != fullSpriteArray.size())
            reader.Fail("each full sprite has a weight");
    }

private:
    Sprites spriteArray, fullSpriteArray;
    std::vector<int> fullSpriteProbabilityArray;  // in thousandths; the rest shows the last of the sixteen
};
const Kinds<Tile>::Of<SixteenGridTile> tile;

}  // namespace

}  // namespace vobrk
