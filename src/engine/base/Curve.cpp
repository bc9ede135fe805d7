#include "engine/base/Curve.h"

#include "engine/base/Math.h"

#include <cmath>

namespace engine {

namespace {

// The first half of an ease, which gets faster. `family` chooses its kind, such as sine. The second half
// mirrors the first.
float In(int family, float t, float overshoot) {
    switch (family) {
    case 0:
        return 1 - std::cos(t * Pi / 2);
    case 1:
        return t * t;
    case 2:
        return t * t * t;
    case 3:
        return t * t * t * t;
    case 4:
        return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
    default:
        return t * t * ((overshoot + 1) * t - overshoot);
    }
}

// One coordinate of the Bezier curve with end points 0 and 1.
double Bezier(double a, double b, double s) {
    const double r = 1 - s;
    return 3 * r * r * s * a + 3 * r * s * s * b + s * s * s;
}

double BezierSlope(double a, double b, double s) {
    const double r = 1 - s;
    return 3 * r * r * a + 6 * r * s * (b - a) + 3 * s * s * (1 - b);
}

// Finds the place on a Bezier curve where one coordinate has the given value. This coordinate must grow along
// the whole curve, as it does if the control points lie in 0..1. Newton's method takes few steps. Where it
// fails, halving the range always works.
double PlaceOnBezier(double a, double b, double value) {
    constexpr int mostSteps = 40;
    double low = 0, high = 1, s = value;
    for (int i = 0; i < mostSteps; ++i) {
        const double beyond = Bezier(a, b, s) - value;
        if (std::fabs(beyond) < 1e-9) break;
        (beyond < 0 ? low : high) = s;
        const double next = s - beyond / BezierSlope(a, b, s);
        s = next > low && next < high ? next : (low + high) / 2;
    }
    return s;
}

}  // namespace

float Curve::operator()(float time) const {
    const float t = Clamp01(time);
    if (_isBezier) {
        if (t == 0 || t == 1) return t;
        const double place = PlaceOnBezier(Clamp01(_points[0]), Clamp01(_points[2]), t);
        return static_cast<float>(Bezier(_points[1], _points[3], place));
    }
    if (_ease == Ease::Linear) return t;
    const int index = static_cast<int>(_ease) - 1;
    const int family = index / 3;
    switch (index % 3) {
    case 0:
        return In(family, t, _overshoot);
    case 1:
        return 1 - In(family, 1 - t, _overshoot);
    default: {
        const float overshoot = _overshoot * 1.525f;
        return t < 0.5f ? In(family, 2 * t, overshoot) / 2 : 1 - In(family, 2 - 2 * t, overshoot) / 2;
    }
    }
}

}  // namespace engine
