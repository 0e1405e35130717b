#include "game/view/map/EmptySprites.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<EmptySpriteData> registered;
}

void ReadCells(FieldReader& reader, std::string_view name, std::vector<Cell>& cells) {
    std::vector<Vector2> places;
    if (!reader.Read(name, places)) return;
    cells.clear();
    for (Vector2 place : places) cells.push_back({static_cast<int>(place.x), static_cast<int>(place.y)});
}

bool EmptySpriteData::Hides(const Tilemap& map, Cell cell) {
    auto* data = map.GetComponent<EmptySpriteData>();
    return data && std::ranges::find(data->emptySpritePosList, cell) != data->emptySpritePosList.end();
}

void EmptySpriteData::ReadFields(FieldReader& reader) { ReadCells(reader, "cells", emptySpritePosList); }

void EmptySpriteData::Awake() {
    auto* map = GetComponent<Tilemap>();
    if (!map) return;
    for (Cell cell : emptySpritePosList) map->RefreshTile(cell);
}

}  // namespace vobrk
