#pragma once
#include "game/view/map/TileSprites.h"

#include "engine/view/parts/Tile.h"

namespace vobrk {

// Shows one of several sprites. A cell always shows the same one. With SetRandom it also depends on the
// level, but all players see the same.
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
