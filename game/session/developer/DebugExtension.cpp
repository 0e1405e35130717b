#include "game/session/developer/DebugExtension.h"

#include <numbers>
#include <vector>

#include "engine/base/Text.h"
#include "engine/view/parts/Renderer.h"
#include "engine/world/World.h"
#include "game/battle/damage/FastPhysicsCastItem.h"

namespace vobrk {

namespace {

class DebugLines : public Renderer {
public:
    struct Line {
        std::vector<LinePoint> points;
        double until;
    };
    std::vector<Line> lines;

    DebugLines() { sortingLayer = 255; }
    void Draw(SpriteBatch& batch, const Affine&) override {
        std::erase_if(lines, [](const Line& line) { return line.until < World::Time().time; });
        for (const Line& line : lines) batch.AddLine(line.points, {}, Order());
    }
    std::string Describe() const override { return Text("{0} debug lines", lines.size()); }
};

void Add(const std::vector<Vector2>& points, Color color, double duration) {
    if (!World::HasView()) return;
    static Ref<DebugLines> scene;
    if (!scene) scene = World::Create("DebugLines")->AddComponent<DebugLines>();
    std::vector<LinePoint> line;
    for (Vector2 point : points) line.push_back({point, 0.06f, color});
    scene->lines.push_back({std::move(line), World::Time().time + duration});
}

Vector2 OnCircle(Vector2 center, float radius, float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return center + Vector2{std::cos(angle), std::sin(angle)} * radius;
}

Vector2 PlaceOf(const LvVector2& place) { return {place.x.AsFloat(), place.y.AsFloat()}; }

constexpr Color castColor{1, 0, 0};
constexpr double castSeconds = 0.5;

struct CastDrawing {
    void operator()(const FastPhysicsCastItemParamData1& round) const {
        const float start = round.startAngle.AsFloat(), end = round.endAngle.AsFloat();
        const Vector2 center = PlaceOf(round.center);
        if (start == end) {
            DebugExtension::DebugCircle(center, castColor, round.radius.AsFloat(), castSeconds);
        } else {
            DebugExtension::Debug2DSector(center, start, end, castColor, round.radius.AsFloat(), castSeconds);
        }
    }
    void operator()(const FastPhysicsCastItemParamData2& box) const {
        const Affine place = Affine::Of(PlaceOf(box.center), box.angle.AsFloat(), {1, 1});
        const Vector2 half = PlaceOf(box.size) * 0.5f;
        std::vector<Vector2> corners;
        for (Vector2 corner : {half, Vector2{-half.x, half.y}, half * -1, Vector2{half.x, -half.y}, half})
            corners.push_back(place * corner);
        Add(corners, castColor, castSeconds);
    }
};

}  // namespace

void DebugExtension::DebugCircle(Vector2 position, Color color, float radius, double duration) {
    std::vector<Vector2> points;
    for (int angle = 0; angle <= 360; angle += 4) points.push_back(OnCircle(position, radius, angle));
    Add(points, color, duration);
}

void DebugExtension::Debug2DSector(Vector2 position, float startAngleDeg, float endAngleDeg, Color color,
                                   float radius, double duration) {
    if (startAngleDeg > endAngleDeg) endAngleDeg += 360;
    const float sweep = endAngleDeg - startAngleDeg;
    const int segments = std::clamp(static_cast<int>(std::ceil(sweep / 10)), 4, 36);
    std::vector<Vector2> points{position};
    for (int i = 0; i <= segments; i++)
        points.push_back(OnCircle(position, radius, startAngleDeg + sweep * i / segments));
    points.push_back(position);
    Add(points, color, duration);
}

void DebugExtension::ShowCasts(bool show) {
    *BaseFastPhysicsCastItem::debugDraw =
        show ? [](const ParamData& shape) { std::visit(CastDrawing(), shape); }
             : std::function<void(const ParamData&)>();
}

}  // namespace vobrk
