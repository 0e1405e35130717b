#include "engine/view/Cuts.h"

#include <algorithm>
#include <cmath>

#include "engine/view/Sheet.h"

namespace vobrk {

namespace {

Vertex Between(const Vertex& from, const Vertex& to, float share) {
    return {from.place + (to.place - from.place) * share, from.color,
            from.onSheet + (to.onSheet - from.onSheet) * share};
}

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// The part of a shape that lies to the left of a ray. With `way` negated, it is the part to the right.
std::vector<Vertex> SideOf(const std::vector<Vertex>& shape, Vector2 origin, Vector2 way) {
    std::vector<Vertex> kept;
    for (size_t i = 0; i < shape.size(); i++) {
        const Vertex &corner = shape[i], &next = shape[(i + 1) % shape.size()];
        float here = Cross(way, corner.place - origin), there = Cross(way, next.place - origin);
        if (here >= 0) kept.push_back(corner);
        if ((here < 0) != (there < 0)) kept.push_back(Between(corner, next, here / (here - there)));
    }
    return kept;
}

std::vector<Vertex> TakeFrom(std::vector<Vertex>& vertices, size_t first) {
    std::vector<Vertex> taken(vertices.begin() + first, vertices.end());
    vertices.resize(first);
    return taken;
}

float Grain(uint32_t column, uint32_t row) {
    uint32_t hash = (column * 0x9E3779B1u) ^ (row * 0x85EBCA77u);
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    return static_cast<float>((hash ^ hash >> 13) & 0xFFFF) / 0x10000;
}

}  // namespace

void Crumble(std::vector<Vertex>& vertices, size_t first, const Sheet& sheet, float share) {
    std::vector<Vertex> quads = TakeFrom(vertices, first);
    for (size_t i = 0; i < quads.size(); i += 4) {
        const Vertex* quad = &quads[i];
        auto count = [](float pixels) { return std::max(1, static_cast<int>(std::abs(pixels) / 2)); };
        int columns = count((quad[1].onSheet.x - quad[0].onSheet.x) * sheet.Width());
        int rows = count((quad[3].onSheet.y - quad[0].onSheet.y) * sheet.Height());
        auto at = [&](int column, int row) {
            float right = static_cast<float>(column) / columns, up = static_cast<float>(row) / rows;
            return Between(Between(quad[0], quad[1], right), Between(quad[3], quad[2], right), up);
        };
        for (int row = 0; row < rows; row++) {
            for (int column = 0; column < columns; column++) {
                if (Grain(column, row) < share) continue;
                for (auto [x, y] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}})
                    vertices.push_back(at(column + x, row + y));
            }
        }
    }
}

void CutSector(std::vector<Vertex>& vertices, size_t first, const Affine& place, float from, float to) {
    float opening = std::fmod(to - from + 720, 360.0f);
    if (opening == 0) return;
    std::vector<Vertex> quads = TakeFrom(vertices, first);
    float side = Cross(place.right, place.up) < 0 ? -1.0f : 1.0f;  // left is right in a mirror
    int parts = opening > 120 ? 3 : 1;                             // each less than a half turn
    auto ray = [&](int part) {
        return place.Turn(Affine::Of({}, from + opening * part / parts).right) * side;
    };
    for (size_t i = 0; i < quads.size(); i += 4) {
        std::vector<Vertex> quad(quads.begin() + i, quads.begin() + i + 4);
        for (int part = 0; part < parts; part++) {
            auto shape = SideOf(SideOf(quad, place.origin, ray(part)), place.origin, ray(part + 1) * -1);
            for (size_t corner = 1; corner + 1 < shape.size(); corner += 2) {
                const Vertex& last = shape[std::min(corner + 2, shape.size() - 1)];
                vertices.insert(vertices.end(), {shape[0], shape[corner], shape[corner + 1], last});
            }
        }
    }
}

void CutOut(std::vector<Vertex>& vertices, size_t first, const Rect& box) {
    std::vector<Vertex> quads = TakeFrom(vertices, first);
    for (size_t i = 0; i < quads.size(); i += 4) {
        const Vertex *quad = &quads[i], &from = quad[0], &to = quad[2];
        const auto [left, right] = std::minmax(from.place.x, to.place.x);
        const auto [top, bottom] = std::minmax(from.place.y, to.place.y);
        if (!Rect{left, top, right - left, bottom - top}.Overlaps(box)) {
            vertices.insert(vertices.end(), quad, quad + 4);
            continue;
        }
        const float boxRight = box.x + box.width, boxBottom = box.y + box.height;
        const float above = std::clamp(box.y, top, bottom), below = std::clamp(boxBottom, top, bottom);
        auto keep = [&](Vector2 low, Vector2 high) {
            if (low.x >= high.x || low.y >= high.y) return;
            for (int corner = 0; corner < 4; corner++) {
                const Vector2 place{std::clamp(quad[corner].place.x, low.x, high.x),
                                    std::clamp(quad[corner].place.y, low.y, high.y)};
                const Vector2 way = place - from.place, whole = to.place - from.place;
                const Vector2 onSheet = to.onSheet - from.onSheet;
                vertices.push_back(
                    {place, from.color, from.onSheet + onSheet * Vector2{way.x / whole.x, way.y / whole.y}});
            }
        };
        keep({left, top}, {right, above});
        keep({left, above}, {std::min(right, box.x), below});
        keep({std::max(left, boxRight), above}, {right, below});
        keep({left, below}, {right, bottom});
    }
}

}  // namespace vobrk
