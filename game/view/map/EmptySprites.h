#pragma once
#include <vector>

#include "engine/view/parts/Tilemap.h"

namespace vobrk {

// Lists cells of a tilemap whose tiles aren't shown, because an object of the scene replaces them.
class EmptySpriteData : public Component {
public:
    static bool Hides(const Tilemap& map, Cell cell);

protected:
    // cells ([[x, y], ...])
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    std::vector<Cell> emptySpritePosList;
};

// Reads a field like [[0, 1], [2, 1]].
void ReadCells(FieldReader& reader, std::string_view name, std::vector<Cell>& cells);

}  // namespace vobrk
