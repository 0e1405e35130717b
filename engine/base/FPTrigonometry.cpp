#include <algorithm>

#include "engine/base/FP.h"

namespace vobrk {

namespace {

constexpr int lastEntry = 12866;
constexpr FP lutInterval = FP::FromRaw(0x1FFEBFFF730A);  // table entries per radian: 12866 / PiOver2

// The tables are made with + - * / alone, which every processor rounds alike;
// the last bit of a library's sine depends on the library.
double Sine(double x) {
    double rest = 1;
    for (int n = 24; n > 0; n -= 2) rest = 1 - x * x / (n * (n + 1)) * rest;
    return x * rest;
}

constexpr double quarterTurn = 0x1.921fb54442d18p0;
double Cosine(double x) {
    constexpr double rest = 6.123233995736766e-17;  // what quarterTurn lacks
    return Sine(quarterTurn - x + rest);
}

// Sine and tangent of a quarter turn in equal steps, and the angles whose cosine is 0 to 1 in equal steps.
struct Tables {
    FP sine[lastEntry + 1], tangent[lastEntry + 1], arcCosine[lastEntry + 1];

    Tables() {
        double arc = quarterTurn;
        for (int i = 0; i < lastEntry; i++) {
            const double angle = i * quarterTurn / lastEntry;
            sine[i] = FP::FromDouble(Sine(angle));
            tangent[i] = FP::FromDouble(Sine(angle) / Cosine(angle));
            // Newton's method, beginning with the entry before. The cosine has single precision.
            const double cosine = static_cast<float>(i) / lastEntry;
            for (int step = 0; step < 5; step++) arc += (Cosine(arc) - cosine) / Sine(arc);
            arcCosine[i] = FP::FromDouble(arc);
        }
        sine[lastEntry] = 1;
        tangent[lastEntry] = FP::MaxValue;
    }
};

const Tables& Lut() {
    static const Tables tables;
    return tables;
}

// The sine of an angle. `entry` finds the table entry of an angle within the first quarter turn.
template <class Entry>
FP SineOf(FP angle, Entry entry) {
    FP turn = angle % FP::PiTimes2;
    if (angle < 0) turn += FP::PiTimes2;
    const FP half = turn % FP::Pi;
    const bool falling = half >= FP::PiOver2;
    const int index = entry(falling ? half - FP::PiOver2 : half);
    const FP value = Lut().sine[falling ? lastEntry - index : index];
    return turn >= FP::Pi ? -value : value;
}

// The table at a fractional position, by a straight line from the nearest entry.
FP Between(const FP* table, FP position, FP nearest) {
    const FP error = position - nearest;
    const int index = nearest.AsInt();
    const FP near = table[index], second = table[std::min(index + FP::Sign(error), lastEntry)];
    return near + error * FP::Abs(near - second);
}

// The angle whose sine is the cosine of this one.
FP CosineShift(FP angle) { return angle > 0 ? angle - FP::Pi - FP::PiOver2 : angle + FP::PiOver2; }

}  // namespace

FP FP::Sin(FP angle) {
    return SineOf(angle, [](FP rest) { return Round(rest * lutInterval).AsInt(); });
}

FP FP::FastSin(FP angle) {
    return SineOf(angle,
                  [](FP rest) { return std::min(static_cast<int>(rest.RawValue() >> 19), lastEntry); });
}

FP FP::Cos(FP angle) { return Sin(CosineShift(angle)); }
FP FP::FastCos(FP angle) { return FastSin(CosineShift(angle)); }

FP FP::Tan(FP angle) {
    const FP half = angle % Pi;
    FP rest = Abs(half);
    const bool over = rest > PiOver2;
    if (over) rest = Pi - rest;
    const FP position = rest * lutInterval;
    const FP value = Between(Lut().tangent, position, Round(position));
    return (half < 0) != over ? -value : value;
}

FP FP::Acos(FP value) {
    if (value == 0) return PiOver2;
    const FP size = Abs(value);
    FP angle = 0;
    if (size < One) {
        const FP position = size * (lastEntry + 1);
        angle = Between(Lut().arcCosine, position, Min(Round(position), lastEntry));
    }
    return value < 0 ? Pi - angle : angle;
}

FP FP::Asin(FP value) { return PiOver2 - Acos(value); }

FP FP::Atan(FP value) { return Atan2(value, One); }

FP FP::Atan2(FP y, FP x) {
    if (x == 0) return y == 0 ? Zero : y > 0 ? PiOver2 : -PiOver2;
    const FP slope = y / x;
    // This close to the vertical, the square below no longer fits into a number.
    if (Abs(slope) >= 46340) return y < 0 ? -PiOver2 : PiOver2;
    const FP k = EN2 * 28;
    if (Abs(slope) < One) {
        const FP angle = slope / (One + k * slope * slope);
        if (x > 0) return angle;
        return y < 0 ? angle - Pi : angle + Pi;
    }
    const FP angle = PiOver2 - slope / (slope * slope + k);
    return y < 0 ? angle - Pi : angle;
}

}  // namespace vobrk
