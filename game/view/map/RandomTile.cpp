/*
 * Chooses a tile's picture by its cell: ReadFields loads the sprites and their probabilities, and
 * GetTileData shows the sprite that GetChooseIndex picks.
 */
#include "game/view/map/RandomTile.h"

#include "engine/base/Kinds.h"
#include "game/core/PluginUtils.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {
const Kinds<Tile>::Of<RandomTile> registered;
}

void RandomTile::GetTileData(Cell cell, const Tilemap& map, TileData& data) const {
    Tile::GetTileData(cell, map, data);
    data.sprite = m_Sprites[GetChooseIndex(cell)];
}

int RandomTile::GetChooseIndex(Cell cell) const {
    // With SetRandom the seed of the run shifts x before the lookup, so another seed gives another
    // pattern.
    const int room = useRandom ? RoomCustomDataManager::Instance()->randomSeed % 100000 : 0;
    return PluginUtils::GetProbabilityIndex(m_randomProbabilities,
                                            PluginUtils::RandomOfCell(cell.x + room, cell.y, 0, 100), 0);
}

void RandomTile::ReadFields(FieldReader& reader) {
    Tile::ReadFields(reader);
    ReadSprites(reader, "sprites", m_Sprites);
    reader.Read("probabilities", m_randomProbabilities);
    // Spare sprites are fine, but each probability needs one, since its index goes straight into
    // m_Sprites.
    if (m_Sprites.empty() || m_Sprites.size() < m_randomProbabilities.size())
        reader.Fail("a sprite for each probability expected");
}

}  // namespace vobrk
