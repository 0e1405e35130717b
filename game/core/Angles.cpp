#include "game/core/Angles.h"

#include <cmath>

namespace vobrk::Utils {

float NormalDegree(float degree) { return std::fmod(degree + 180, 360.0f) - 180; }

FP NormalDegree(FP degree) {
    const FP rest = degree % FP::Deg_360;
    if (rest > FP::Deg_180) return rest - FP::Deg_360;
    return rest < -FP::Deg_180 ? rest + FP::Deg_360 : rest;
}

FP NormalDegree360(FP degree) {
    const FP rest = degree % FP::Deg_360;
    return rest < 0 ? rest + FP::Deg_360 : rest;
}

int NormalDegree360(int degree) {
    const int rest = degree % 3600;
    return rest < 0 ? rest + 3600 : rest;
}

float MirrorDegree(float degree) {
    const float normal = NormalDegree(degree);
    if (normal > 90) return 180 - normal;
    return normal < -90 ? -180 - normal : normal;
}

FP DirectionToDegree(LvVector2 direction) { return FP::Atan2(direction.y, direction.x) * FP::Rad2Deg; }

LvVector2 DegreeToDirection(FP degree) {
    const FP radian = degree * FP::Deg2Rad;
    return {LvMath::Cos(radian), LvMath::Sin(radian)};
}

Vector2 RotateByPoint(Vector2 a, Vector2 b, float angle) { return b + RotateByOrigin(a - b, angle); }

Vector2 RotateByOrigin(Vector2 a, float angle) {
    const float cos = std::cos(angle * 0.017453292f), sin = std::sin(angle * 0.017453292f);
    return {cos * a.x - sin * a.y, cos * a.y + sin * a.x};
}

float DistanceSquared(Vector2 a, Vector2 b) {
    const Vector2 apart = a - b;
    return apart.x * apart.x + apart.y * apart.y;
}

LvVector2 NearestPointOnLine(LvVector2 linePnt, LvVector2 lineDir, LvVector2 pnt) {
    const LvVector2 direction = lineDir.normalized();
    return linePnt + direction * LvVector2::Dot(pnt - linePnt, direction);
}

}  // namespace vobrk::Utils
