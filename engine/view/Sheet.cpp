#include "engine/view/Sheet.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "engine/base/ReadFile.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadSheet(const AssetInfo& info) {
    return std::make_shared<Sheet>(info.file.filename().string(), Sheet::Place{info.Source().string()});
}
const AssetReader pictures{".png", ReadSheet};

template <class Change>
Sheet& Changed(std::unique_ptr<Sheet>& copy, const Sheet& from, Change change) {
    if (!copy) {
        Picture picture = from.Pixels();
        for (Pixel& pixel : picture.Pixels()) change(pixel);
        copy = std::make_unique<Sheet>(std::move(picture));
        copy->isNearest = from.isNearest;
        copy->hasEdges = from.hasEdges;
    }
    return *copy;
}

}  // namespace

Sheet::Sheet(Picture picture)
    : picture(std::move(picture)), width(this->picture.Width()), height(this->picture.Height()) {}

const Picture& Sheet::Pixels() const {
    if (picture.Width() > 0 || place.file.empty()) return picture;
    picture = Picture(1, 1);
    Contained(name,
              [this] { picture = Picture::Read(ReadFile(place.file, place.from, place.to).value_or("")); });
    width = picture.Width();
    height = picture.Height();
    return picture;
}

void Sheet::Unpack(std::vector<const Sheet*> sheets) {
    std::ranges::sort(sheets);
    const auto twice = std::ranges::unique(sheets);
    sheets.erase(twice.begin(), twice.end());
    Jobs::ForEach(static_cast<int>(sheets.size()), 1, [&](int index) { sheets[index]->Pixels(); }).Wait();
}

void Sheet::Release() const {
    if (!place.file.empty()) picture = {};
}

Sheet& Sheet::Grey() {
    return Changed(grey, *this, [](Pixel& pixel) {
        pixel.r = pixel.g = pixel.b =
            static_cast<uint8_t>((pixel.r * 77 + pixel.g * 150 + pixel.b * 29) >> 8);
    });
}

Sheet& Sheet::Covered(Color cover) {
    constexpr float steps = 16;  // each thickness takes a copy
    const float share = std::round(cover.a * steps) / steps;
    auto mix = [share](uint8_t part, float over) {
        return static_cast<uint8_t>(std::lround(static_cast<float>(part) * (1 - share) + over * 255 * share));
    };
    return Changed(covered[{cover.r, cover.g, cover.b, share}], *this, [&](Pixel& pixel) {
        pixel = {mix(pixel.r, cover.r), mix(pixel.g, cover.g), mix(pixel.b, cover.b), pixel.a};
    });
}

bool Sheet::IsOpaque(const Rect& place) const {
    constexpr float rounding = 0.01f;
    return std::ranges::any_of(opaque, [&](const Rect& all) {
        return place.x >= all.x - rounding && place.y >= all.y - rounding &&
               place.x + place.width <= all.x + all.width + rounding &&
               place.y + place.height <= all.y + all.height + rounding;
    });
}

void Sheet::Write(int x, int y, const Picture& part) {
    for (int row = 0; row < part.Height(); row++) {
        std::copy_n(&part.At(0, row), part.Width(), &picture.At(x, y + row));
    }
    changedFrom = changedTo == 0 ? y : std::min(changedFrom, y);
    changedTo = std::max(changedTo, y + part.Height());
}

}  // namespace vobrk
