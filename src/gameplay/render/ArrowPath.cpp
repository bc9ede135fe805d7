#include "gameplay/render/ArrowPath.h"

#include <utility>

namespace gameplay {

using engine::Vec2;

namespace {

Vec2 Direction(Vec2 from, Vec2 to) {
    const float length = (to - from).Length();
    return length > 1e-5f ? (to - from) / length : Vec2{};
}

}  // namespace

ArrowPath::ArrowPath(std::vector<Vec2> corners) : _corners(std::move(corners)) {
    for (std::size_t i = 1; i < _corners.size(); ++i) _length += (_corners[i] - _corners[i - 1]).Length();
    _headDirection = Direction(_corners[_corners.size() - 2], _corners.back());
}

void ArrowPath::Place(float distance, float length, std::vector<Vec2>& points) const {
    points.clear();
    const Vec2 head = _corners.back();
    if (distance > _length) {  // the arrow has left its path
        points.push_back(head + _headDirection * (distance - _length));
        points.push_back(points[0] + _headDirection * length);
        return;
    }
    // The distances of tail and head along the path.
    const float end = distance + length;
    float passed = 0;
    for (std::size_t i = 1; i < _corners.size(); ++i) {
        const Vec2 from = _corners[i - 1], to = _corners[i];
        const float segment = (to - from).Length();
        const auto at = [&](float way) {
            return segment > 0 ? engine::Lerp(from, to, engine::Clamp01((way - passed) / segment)) : to;
        };
        if (passed + segment >= distance || i == _corners.size() - 1) {
            if (points.empty()) points.push_back(at(distance));
            if (passed + segment >= end) {
                points.push_back(at(end));
                return;
            }
            if (i < _corners.size() - 1) points.push_back(to);
        }
        passed += segment;
    }
    // Beyond the path's end the head goes straight on.
    points.push_back(head + _headDirection * (end - _length));
}

}  // namespace gameplay
