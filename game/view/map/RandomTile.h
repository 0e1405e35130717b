#pragma once
#include "game/view/map/TileSprites.h"

#include "engine/view/parts/Tile.h"

namespace vobrk {

// Shows one of several sprites. The same cell always shows the same one, or with SetRandom the same one for
// everybody in the room, whose next level looks different.
class RandomTile : public Tile {
public:
    void GetTileData(Cell cell, const Tilemap& map, TileData& data) const override;
    int GetChooseIndex(Cell cell) const;
    void SetRandom() { useRandom = true; }

    void ReadFields(FieldReader& reader) override;  // sprites, probabilities (percentages)

private:
    Sprites m_Sprites;
    std::vector<int> m_randomProbabilities;
    bool useRandom = false;
};

}  // namespace vobrk
