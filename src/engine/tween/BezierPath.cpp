#include "engine/tween/BezierPath.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

BezierPath::BezierPath(Vec2 start, const std::vector<Vec2>& pieces) {
    constexpr int steps = 32;  // the number of straight lines that replace one curve
    _places.push_back(start);
    _lengths.push_back(0);
    for (std::size_t i = 0; i + 2 < pieces.size(); i += 3) {
        const Vec2 end = pieces[i], control1 = pieces[i + 1], control2 = pieces[i + 2];
        for (int step = 1; step <= steps; ++step) {
            const float t = static_cast<float>(step) / steps, r = 1 - t;
            const Vec2 place = start * (r * r * r) + control1 * (3 * r * r * t) + control2 * (3 * r * t * t) +
                               end * (t * t * t);
            _lengths.push_back(_lengths.back() + (place - _places.back()).Length());
            _places.push_back(place);
        }
        start = end;
    }
}

Vec2 BezierPath::At(float share) const {
    if (_places.empty()) return {};
    const float way = share * Length();
    const auto next = std::upper_bound(_lengths.begin() + 1, _lengths.end() - 1, way);
    const auto i = static_cast<std::size_t>(next - _lengths.begin());
    const float gap = _lengths[i] - _lengths[i - 1];
    return gap > 0 ? Lerp(_places[i - 1], _places[i], (way - _lengths[i - 1]) / gap) : _places[i];
}

std::optional<BezierArc> TryGetBezierPointsForCurveOnCircle(
    Vec2 start, Vec2 end, float radius, bool isRightSideCircle) {
    constexpr float smallest = 0.001f;
    const float distance = (end - start).Length();
    if (distance < smallest) return std::nullopt;
    const float half = distance / 2;
    radius = std::max(radius, half + smallest);
    const Vec2 way = (end - start) / distance, left{-way.Y, way.X};
    const float aside = std::sqrt(radius * radius - half * half);
    const Vec2 center = (start + end) / 2 + left * (isRightSideCircle ? aside : -aside);

    const auto angleOf = [&](Vec2 place) {
        return std::atan2(static_cast<double>(place.Y - center.Y), static_cast<double>(place.X - center.X));
    };
    const double from = angleOf(start), to = angleOf(end);
    const double turn = std::remainder(to - from, 2 * std::numbers::pi);
    const double reach = 4 / 3.0 * std::tan(turn / 4) * static_cast<double>(radius);
    const auto along = [reach](double angle) {
        return Vec2{
            static_cast<float>(-std::sin(angle) * reach), static_cast<float>(std::cos(angle) * reach)};
    };
    return BezierArc{center, radius, {end, start + along(from), end - along(to)}};
}

}  // namespace engine
