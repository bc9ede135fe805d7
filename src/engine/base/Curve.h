#pragma once

#include "engine/base/EnumNames.h"

#include <array>

namespace engine {

/// After `Linear` come three members for each kind: in, out and both. `Curve` relies on this order.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
};
InCamelCase Names(Ease);

/// How a value goes from 0 to 1 in time 0..1: an ease, or a Bezier curve from (0,0) to (1,1) solved for time.
/// Values may leave 0..1 on the way.
class Curve {
public:
    static constexpr float DefaultOvershoot = 1.70158f;

    constexpr Curve() = default;
    constexpr Curve(Ease ease, float overshoot = DefaultOvershoot) : _ease(ease), _overshoot(overshoot) {}
    constexpr Curve(float x1, float y1, float x2, float y2) : _isBezier(true), _points{x1, y1, x2, y2} {}

    /// The value at a time, which is clamped to 0..1.
    float operator()(float time) const;

    constexpr bool IsBezier() const { return _isBezier; }
    constexpr Ease GetEase() const { return _ease; }
    constexpr float Overshoot() const { return _overshoot; }
    constexpr const std::array<float, 4>& Points() const { return _points; }
    constexpr bool operator==(const Curve&) const = default;

private:
    bool _isBezier = false;
    Ease _ease = Ease::Linear;
    float _overshoot = DefaultOvershoot;
    std::array<float, 4> _points{};
};

}  // namespace engine
