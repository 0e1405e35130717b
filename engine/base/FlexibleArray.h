#pragma once
#include <algorithm>
#include <vector>

namespace vobrk {

// A grid whose corner need not be (0, 0). The bounds are part of it.
template <class T>
class FlexibleArray {
public:
    FlexibleArray(int minX, int maxX, int minY, int maxY)
        : offsetX(-minX),
          offsetY(-minY),
          width(maxX - minX + 1),
          height(maxY - minY + 1),
          cells(width * height) {}

    bool IsLegal(int x, int y) const {
        return x + offsetX >= 0 && x + offsetX < width && y + offsetY >= 0 && y + offsetY < height;
    }
    // Throws for a cell outside.
    T& At(int x, int y) {
        return cells.at(IsLegal(x, y) ? (x + offsetX) * height + y + offsetY : cells.size());
    }

    void SetDefaultValue(const T& value) { std::ranges::fill(cells, value); }
    void Clear() { SetDefaultValue(T()); }

private:
    int offsetX, offsetY, width, height;
    std::vector<T> cells;
};

}  // namespace vobrk
