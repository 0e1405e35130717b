#include "engine/view/parts/Tilemap.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<Tilemap> registered;

}  // namespace

std::vector<Cell> Tilemap::Cells() const {
    std::vector<Cell> filled;
    for (auto& [cell, filling] : cells) filled.push_back(cell);
    return filled;
}

std::shared_ptr<Tile> Tilemap::GetTile(Cell cell) const {
    auto place = cells.find(cell);
    return place == cells.end() ? nullptr : place->second.tile;
}

std::shared_ptr<const Sprite> Tilemap::GetSprite(Cell cell) const {
    auto place = cells.find(cell);
    return place == cells.end() ? nullptr : place->second.data.sprite;
}

void Tilemap::SetTile(Cell cell, std::shared_ptr<Tile> tile) {
    std::shared_ptr<Tile> old = GetTile(cell);
    if (tile) {
        cells[cell].tile = tile;
    } else {
        cells.erase(cell);
    }
    // Its neighbours may look different without the old one, too.
    if (old && old != tile) old->RefreshTile(cell, *this);
    RefreshTile(cell);
}

void Tilemap::SwapTile(const std::shared_ptr<Tile>& old, const std::shared_ptr<Tile>& tile) {
    for (Cell cell : Cells()) {
        if (GetTile(cell) == old) SetTile(cell, tile);
    }
}

void Tilemap::RefreshTile(Cell cell) {
    if (auto tile = GetTile(cell)) tile->RefreshTile(cell, *this);
}

void Tilemap::RefreshAllTiles() {
    for (Cell cell : Cells()) Redraw(cell);
}

void Tilemap::Redraw(Cell cell) {
    auto place = cells.find(cell);
    if (place == cells.end()) return;
    auto& [tile, data, animation] = place->second;
    TileData newData;
    TileAnimationData newAnimation;
    Contained("a tile", [&] {
        tile->GetTileData(cell, *this, newData);
        if (!tile->GetTileAnimationData(cell, *this, newAnimation)) newAnimation.sprites.clear();
    });
    data = std::move(newData);
    animation = std::move(newAnimation);
    if (data.sprite) Reach(*data.sprite, data.turn);
    for (auto& sprite : animation.sprites) Reach(*sprite, data.turn);
}

void Tilemap::Reach(const Sprite& sprite, const Affine& turn) {
    Rect box = turn * sprite.Bounds();
    float right = std::max(reach.x + reach.width, box.x + box.width);
    float top = std::max(reach.y + reach.height, box.y + box.height);
    reach.x = std::min(reach.x, box.x);
    reach.y = std::min(reach.y, box.y);
    reach.width = right - reach.x;
    reach.height = top - reach.y;
}

void Tilemap::Draw(SpriteBatch& batch, const Affine& place) {
    if (cells.empty()) return;
    Rect shown = batch.Shown(place);
    // The last cell with its middle on this side of `edge`.
    auto upTo = [](float edge, float size) { return static_cast<int>(std::floor(edge / size - 0.5f)); };
    const int left = upTo(shown.x - reach.x - reach.width, size.x) + 1;
    const int right = upTo(shown.x + shown.width - reach.x, size.x);
    const int bottom = std::max(upTo(shown.y - reach.y - reach.height, size.y) + 1, cells.begin()->first.y);
    const int top = std::min(upTo(shown.y + shown.height - reach.y, size.y), cells.rbegin()->first.y);
    const double time = World::Time().time;

    // What stands lower covers what is behind it.
    for (int y = top; y >= bottom; y--) {
        for (auto next = cells.lower_bound({left, y}); next != cells.end(); ++next) {
            auto& [cell, filling] = *next;
            if (cell.y != y || cell.x > right) break;
            auto& [tile, data, animation] = filling;
            const Sprite* sprite = data.sprite.get();
            if (size_t count = animation.sprites.size())
                sprite = animation.sprites[static_cast<size_t>(time * animation.speed) % count].get();
            if (!sprite) continue;
            Affine turned = data.turn;
            turned.origin = turned.origin + MiddleOf(cell);
            batch.Add(*sprite, place * turned,
                      {.color = Faded(color * data.color), .shading = ShadingNow(), .hasNeighbours = true},
                      Order());
        }
    }
}

std::string Tilemap::Describe() const { return std::to_string(cells.size()) + " tiles"; }

void Tilemap::ReadFields(FieldReader& reader) {
    Renderer::ReadFields(reader);
    if (reader.Read("cell", size) && (size.x <= 0 || size.y <= 0)) reader.Fail("a cell has a size");
    reader.Read("corner", corner);
    if (const Json* named = reader.Find("tiles")) {
        for (auto& [letter, address] : named->Fields()) {
            if (letter.size() != 1 || letter == " ") address.Fail("a tile is called by one plain letter");
            reader.ReadValue(address, tiles[letter[0]]);
        }
    }
    if (const Json* lines = reader.Find("rows")) {
        reader.ReadValue(*lines, rows);
        for (const Json& line : lines->Items()) {
            for (char letter : line.Text()) {
                if (letter != ' ' && !tiles.contains(letter))
                    line.Fail("no tile is called \"" + std::string(1, letter) + "\"");
            }
        }
    }
    Fill();
}

void Tilemap::Fill() {
    cells.clear();
    int y = static_cast<int>(corner.y + rows.size());
    for (const std::string& row : rows) {
        int x = static_cast<int>(corner.x);
        y--;
        for (char letter : row) {
            if (letter != ' ') cells[{x, y}].tile = tiles.at(letter);
            x++;
        }
    }
}

}  // namespace vobrk
