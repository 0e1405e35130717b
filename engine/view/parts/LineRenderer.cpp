#include "engine/view/parts/LineRenderer.h"

#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<LineRenderer> line;
const Kinds<Component>::Of<TrailRenderer> trailKind;

Color Between(Color a, Color b, float share) {
    auto mix = [share](float a, float b) { return a + (b - a) * share; };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

}  // namespace

void LineRenderer::Draw(SpriteBatch& batch, const Affine& place) {
    std::vector<LinePoint> line;
    for (size_t i = 0; i < points.size(); i++) {
        float share = i / std::max(1.0f, points.size() - 1.0f);
        line.push_back({points[i], startWidth + (endWidth - startWidth) * share,
                        Shaded(Between(color, endColor, share))});
    }
    batch.AddLine(line, place, Order());
}

std::string LineRenderer::Describe() const { return "line of " + std::to_string(points.size()); }

// The end is like the start until somebody says otherwise.
void LineRenderer::ReadFields(FieldReader& reader) {
    const bool sameWidth = endWidth == startWidth, sameColor = endColor == color;
    Renderer::ReadFields(reader);
    reader.Read("points", points);
    reader.Read("startWidth", startWidth);
    if (sameWidth) endWidth = startWidth;
    reader.Read("endWidth", endWidth);
    if (sameColor) endColor = color;
    ReadColor(reader, "endColor", endColor);
}

void TrailRenderer::LateUpdate() {
    double now = World::Time().time;
    Vector2 place = Owner()->Position();
    if (trail.empty() || !(trail.back().place == place)) trail.push_back({place, now});
    while (!trail.empty() && trail.front().time < now - seconds) trail.pop_front();
}

void TrailRenderer::Draw(SpriteBatch& batch, const Affine&) {
    std::vector<LinePoint> line;
    for (const Step& step : trail) {
        float share = 1 - static_cast<float>((World::Time().time - step.time) / seconds);
        line.push_back({step.place, width * share, Shaded(color.WithAlpha(color.a * share))});
    }
    batch.AddLine(line, {}, Order());
}

void TrailRenderer::ReadFields(FieldReader& reader) {
    Renderer::ReadFields(reader);
    reader.Read("seconds", seconds);
    reader.Read("width", width);
}

}  // namespace vobrk
