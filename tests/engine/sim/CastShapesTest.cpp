#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <random>

#include "engine/sim/casts/CastShapes.h"
#include "tests/engine/Fixed.h"

using namespace vobrk;

namespace {

RectStruct Box(LvVector2 center, LvVector2 size, FP degrees) {
    RectStruct box;
    box.Set(center, degrees * FP::Deg2Rad);
    box.size = size;
    box.ComputeAABB();
    return box;
}

struct Point {
    double x, y;
};

// Corner by corner and side by side.
class Polygon {
public:
    explicit Polygon(const RectStruct& box) {
        const double c = box.cos.AsDouble(), s = box.sin.AsDouble();
        const double w = box.size.x.AsDouble() / 2, h = box.size.y.AsDouble() / 2;
        int i = 0;
        for (const Point corner : {Point{-w, -h}, {w, -h}, {w, h}, {-w, h}}) {
            corners[i++] = {box.position.x.AsDouble() + c * corner.x - s * corner.y,
                            box.position.y.AsDouble() + s * corner.x + c * corner.y};
        }
    }

    double Distance(const Polygon& other) const {
        if (Crosses(other) || Contains(other.corners[0]) || other.Contains(corners[0])) return 0;
        return std::min(ToCorners(other), other.ToCorners(*this));
    }

    std::array<Point, 4> corners;

private:
    static double Side(Point a, Point b, Point p) {
        return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x);
    }
    bool Contains(Point p) const {
        for (int i = 0; i < 4; i++) {
            if (Side(corners[i], corners[(i + 1) % 4], p) < 0) return false;
        }
        return true;
    }
    bool Crosses(const Polygon& other) const {
        for (int i = 0; i < 16; i++) {
            const Point a = corners[i % 4], b = corners[(i + 1) % 4];
            const Point c = other.corners[i / 4], d = other.corners[(i / 4 + 1) % 4];
            if (Side(a, b, c) * Side(a, b, d) < 0 && Side(c, d, a) * Side(c, d, b) < 0) return true;
        }
        return false;
    }
    double ToCorners(const Polygon& other) const {
        double least = 1e9;
        for (int i = 0; i < 16; i++) {
            const Point a = corners[i % 4], b = corners[(i + 1) % 4], p = other.corners[i / 4];
            const double x = b.x - a.x, y = b.y - a.y;
            const double t = std::clamp(((p.x - a.x) * x + (p.y - a.y) * y) / (x * x + y * y), 0.0, 1.0);
            least = std::min(least, std::hypot(a.x + t * x - p.x, a.y + t * y - p.y));
        }
        return least;
    }
};

TEST(RectStructTest, TurnedRectanglesOverlapUpToASkinsWidthApart) {
    std::mt19937 random(1);
    const auto draw = [&](int from, int to) { return from + static_cast<int>(random() % (to - from)); };
    int hits = 0;
    for (int i = 0; i < 100000; i++) {
        const int x = draw(-2500, 2500), y = draw(-2500, 2500), turn = draw(0, 360), otherTurn = draw(0, 360);
        const int width = draw(100, 3000), height = draw(100, 1000), otherWidth = draw(100, 1000);
        const RectStruct a = Box({0, 0}, {Milli(width), Milli(height)}, turn);
        const RectStruct b = Box({Milli(x), Milli(y)}, {Milli(otherWidth), 1}, otherTurn);
        if (a.sin == 0 && b.sin == 0) continue;
        const double distance = Polygon(a).Distance(Polygon(b));
        if (std::abs(distance - 0.02) < 2e-3) continue;  // sine and cosine come from tables
        ASSERT_EQ(a.Overlaps(b), distance < 0.02) << i << ": " << distance;
        ASSERT_EQ(b.Overlaps(a), distance < 0.02) << i;
        hits += a.Overlaps(b);
    }
    EXPECT_GT(hits, 10000);
}

TEST(RectStructTest, UprightRectanglesOverlapOnlyWhenTheyTouch) {
    EXPECT_TRUE(Box({0, 0}, {1, 1}, 0).Overlaps(Box({1, 0}, {1, 1}, 180)));
    EXPECT_FALSE(Box({0, 0}, {1, 1}, 0).Overlaps(Box({Milli(1001), 0}, {1, 1}, 0)));
    EXPECT_TRUE(Box({0, 0}, {1, 1}, 0).Overlaps(Box({Milli(1015), 0}, {1, 1}, 90)));
}

TEST(CircleStructTest, CirclesAndSectorsMeetBoxes) {
    const AABB unit({0, 0}, 1, 1);
    const struct {
        const char* name;
        CircleStruct shape;
        bool hit;
    } cases[] = {
        {"inside", {{0, 0}, Milli(100)}, true},
        {"centre on the edge", {{FP::Half, 0}, 0}, true},
        {"touches from the side", {{FP(3) / 2, 0}, 1}, true},
        {"near a corner, but past it", {{FP(3) / 2, FP(3) / 2}, Milli(1400)}, false},
        {"reaches the corner", {{FP(3) / 2, FP(3) / 2}, Milli(1420)}, true},

        {"looks at it", {{-3, 0}, 3, 315, 45}, true},
        {"looks away", {{-3, 0}, 3, 90, 270}, false},
        {"too short", {{-3, 0}, 2, 315, 45}, false},
        {"only its edge crosses a corner", {{-2, -2}, 4, 50, 130}, true},
        {"passes the corner", {{-2, -2}, 4, 65, 130}, false},
        {"only the arc reaches in", {{-3, 0}, Milli(2600), 300, 60}, true},
        {"holds the box", {{0, -10}, 20, 45, 135}, true},
        {"within the box", {{Milli(100), 0}, Milli(100), 10, 20}, true},
        {"a start below 0 stays there: nothing is seen on that side", {{-3, 2}, 3, -60, -30}, false},
    };
    for (const auto& [name, shape, hit] : cases) EXPECT_EQ(shape.Overlaps(unit), hit) << name;
}

TEST(CircleStructTest, TheBoxAroundASectorHoldsItsArc) {
    const AABB right = CircleStruct({0, 0}, 2, 300, 60).aabb;
    EXPECT_NEAR(right.LowerBound.x.AsDouble(), 0, 1e-3);
    EXPECT_NEAR(right.UpperBound.x.AsDouble(), 2, 1e-3);
    EXPECT_NEAR(right.UpperBound.y.AsDouble(), 1.7321, 1e-3);
    const AABB left = CircleStruct({0, 0}, 2, 100, 260).aabb;
    EXPECT_NEAR(left.LowerBound.x.AsDouble(), -2, 1e-3);
    EXPECT_NEAR(left.UpperBound.x.AsDouble(), 0, 1e-3);
}

}  // namespace
