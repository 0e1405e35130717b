#include "engine/base/LvVector2.h"

namespace vobrk {

namespace {

std::string ComponentText(FP value) { return FP::rawText ? value.ToString() : value.ToFixed(1); }

FP AngleInRadians(LvVector2 a, LvVector2 b) {
    return FP::Acos(LvVector2::Dot(a.normalized(), b.normalized()));
}

}  // namespace

FP LvVector2::Angle(LvVector2 a, LvVector2 b) { return AngleInRadians(a, b) * FP::Rad2Deg; }

FP LvVector2::SignedRadian(LvVector2 a, LvVector2 b) {
    const FP angle = AngleInRadians(a, b);
    return Cross(a, b) < 0 ? -angle : angle;
}

LvVector2 LvVector2::RotateByPoint(LvVector2 point, LvVector2 center, FP degrees) {
    const FP angle = degrees * FP::Deg2Rad;
    const FP cos = FP::Cos(angle), sin = FP::Sin(angle);
    const LvVector2 arm = point - center;
    return {center.x + arm.x * cos - arm.y * sin, center.y + arm.x * sin + arm.y * cos};
}

std::string LvVector2::ToString() const { return "(" + ComponentText(x) + ", " + ComponentText(y) + ")"; }

std::string LvVector::ToString() const {
    return "(" + ComponentText(x) + ", " + ComponentText(y) + ", " + ComponentText(z) + ")";
}

}  // namespace vobrk
