#include "engine/view/Sheet.h"

#include <algorithm>

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadSheet(const AssetInfo&, std::string bytes) {
    return std::make_shared<Sheet>(Picture::Read(bytes));
}
const AssetReader pictures{".png", ReadSheet};

}  // namespace

void Sheet::Write(int x, int y, const Picture& part) {
    for (int row = 0; row < part.Height(); row++) {
        std::copy_n(&part.At(0, row), part.Width(), &picture.At(x, y + row));
    }
    changedFrom = changedTo == 0 ? y : std::min(changedFrom, y);
    changedTo = std::max(changedTo, y + part.Height());
}

}  // namespace vobrk
