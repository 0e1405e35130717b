#include "engine/view/parts/Tile.h"

#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/view/parts/Tilemap.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

const Kinds<Tile>::Of<Tile> plain;

std::shared_ptr<Asset> ReadTile(const AssetInfo& info) {
    Json json = Json::Parse(info.Bytes(), info.file.filename().string());
    FieldReader reader(json, {});
    const Json* kind = reader.Find("kind");
    const auto* known = Kinds<Tile>::Find(kind ? kind->Text() : "Tile");
    if (!known) kind->Fail("unknown kind of tile " + kind->Text());
    std::shared_ptr<Tile> tile = known->make();
    tile->name = info.file.stem().string();
    tile->ReadFields(reader);
    reader.Finish();
    return tile;
}
const AssetReader files{".tile", ReadTile};

}  // namespace

void Tile::GetTileData(Cell, const Tilemap&, TileData& data) const {
    data.sprite = sprite;
    data.color = color;
}

void Tile::RefreshTile(Cell cell, Tilemap& map) const { map.Redraw(cell); }

void Tile::ReadFields(FieldReader& reader) {
    std::string path;
    if (reader.Read("sprite", path)) sprite = SpriteAtlas::Find(path);
    ReadColor(reader, "color", color);
}

}  // namespace vobrk
