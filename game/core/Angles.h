#pragma once
#include "engine/base/LvVector2.h"
#include "engine/base/Vector2.h"

// Angles are degrees, counter-clockwise from the right. What takes FP belongs to the
// simulation, what takes float to the view.
namespace vobrk::Utils {

float NormalDegree(float degree);  // below 180; what lies below -180 stays there
FP NormalDegree(FP degree);        // -180 to 180
FP NormalDegree360(FP degree);     // 0 to below 360
int NormalDegree360(int degree);   // the same in tenths of a degree

float MirrorDegree(float degree);  // as seen in a mirror when it points to the left
LvVector2 DegreeToDirection(FP degree);
FP DirectionToDegree(LvVector2 direction);  // of zero: 0

Vector2 RotateByPoint(Vector2 a, Vector2 b, float angle);  // a about b
Vector2 RotateByOrigin(Vector2 a, float angle);
float DistanceSquared(Vector2 a, Vector2 b);

LvVector2 NearestPointOnLine(LvVector2 linePnt, LvVector2 lineDir, LvVector2 pnt);

}  // namespace vobrk::Utils
