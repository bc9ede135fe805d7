#include "engine/tween/Targets.h"

#include "engine/input/ScrollView.h"
#include "engine/layout/Rect.h"
#include "engine/tween/BezierPath.h"

#include <cmath>
#include <stdexcept>

namespace engine {

Tween Move(Rect& rect, Vec2 to, float seconds) {
    return To(rect, &Rect::Pos, to, seconds);
}
Tween MoveX(Rect& rect, float to, float seconds) {
    return To(rect, to, seconds, [](Rect& r) -> float& { return r.Pos.X; });
}
Tween MoveY(Rect& rect, float to, float seconds) {
    return To(rect, to, seconds, [](Rect& r) -> float& { return r.Pos.Y; });
}

Tween MoveWorld(Node& node, Vec2 to, float seconds) {
    return To(node, to, seconds, &Node::WorldPosition, &Node::SetWorldPosition);
}

Tween MoveAlong(Node& node, const std::vector<Vec2>& points, float seconds, Space space) {
    if (points.empty() || points.size() % 3 != 0) {
        throw std::invalid_argument("a path's piece has an end and two control points");
    }
    const auto path = std::make_shared<BezierPath>();
    const auto start = [&node, path, points, space] {
        *path = BezierPath(space == Space::World ? node.WorldPosition() : node.Position(), points);
        return TweenValue(0);
    };
    const auto move = [&node, path, space](const TweenValue& share) {
        const Vec2 place = path->At(share.As<float>());
        if (space == Space::World) {
            node.SetWorldPosition(place);
        } else {
            node.SetPosition(place);
        }
    };
    return MakeTween(node, typeid(node), {start, move}, 1, seconds);
}

Tween Shake(Node& node, float seconds, float strength, int swings) {
    const auto rest = std::make_shared<Vec2>();
    const auto start = [&node, rest] {
        *rest = node.Position();
        return TweenValue(0);
    };
    const auto move = [&node, rest, strength, swings](const TweenValue& share) {
        const float time = share.As<float>();
        const float swing = std::sin(time * 2 * Pi * static_cast<float>(swings));
        node.SetPosition(*rest + Vec2{time < 1 ? strength * (1 - time) * swing : 0, 0});
    };
    return MakeTween(node, typeid(node), {start, move}, 1, seconds).Ease(Ease::Linear);
}

Tween ScrollY(ScrollView& view, float to, float seconds) {
    return To(
        view,
        to,
        seconds,
        [](ScrollView& v) { return v.Position().Y; },
        [](ScrollView& v, float y) {
            v.SetPosition({v.Position().X, y});
        });
}

float GetVerticalNormalizedPositionOnElement(const ScrollView& view, const Rect& element) {
    const Rect& content = *view.Content;
    const float height = (view.Viewport ? *view.Viewport : *view.Get<Rect>()).Height();
    const float hidden = content.Height() - height;
    if (hidden <= 0) return view.Position().Y;
    const Vec2 center = content.GetNode().ToLocal(element.GetNode().ToWorld(element.Box().Center()));
    return Clamp01((center.Y - content.Box().Y - height / 2) / hidden);
}

Tween Resize(Rect& rect, Vec2 sizeDelta, float seconds) {
    return To(rect, &Rect::SizeDelta, sizeDelta, seconds);
}
Tween Scale(Node& node, float to, float seconds) {
    // The size changes, but not the sign: in mirrored windows, pictures have a negative scale.
    return To(
        node,
        Vec2{to, to},
        seconds,
        [](Node& n) {
            return Vec2{std::abs(n.Scale.X), std::abs(n.Scale.Y)};
        },
        [](Node& n, Vec2 size) {
            n.Scale = {std::copysign(size.X, n.Scale.X), std::copysign(size.Y, n.Scale.Y)};
        });
}
Tween Scale(Node& node, Vec2 to, float seconds) {
    return To(
        node, to, seconds, [](Node& n) { return n.Scale; }, [](Node& n, Vec2 scale) { n.Scale = scale; });
}
Tween ScaleX(Node& node, float to, float seconds) {
    return To(node, to, seconds, [](Node& n) -> float& { return n.Scale.X; });
}
Tween ScaleY(Node& node, float to, float seconds) {
    return To(node, to, seconds, [](Node& n) -> float& { return n.Scale.Y; });
}
Tween Rotate(Node& node, float degrees, float seconds, Turn turn) {
    return MakeTween(node,
        typeid(node),
        {[&node] { return TweenValue(node.Rotation); },
            [&node](const TweenValue& value) { node.Rotation = value.As<float>(); },
            turn == Turn::Shortest},
        degrees,
        seconds);
}

}  // namespace engine
