#include "ui/effects/Flight.h"

#include "engine/base/Singletons.h"
#include "engine/scene/Clone.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace ui {

namespace {

/// The layer above all windows for pictures in flight. It exists longer than the scenes.
struct Sky {
    engine::Ref<engine::Node> Node;

    engine::Node& Get() {
        if (!Node) {
            Node = engine::Instantiate(*engine::FindTemplate("effects/flights"));
            engine::KeepAcrossScenes(*Node);
        }
        return *Node;
    }
};

engine::Vec2 MiddleOf(const engine::Rect& rect) {
    return rect.GetNode().ToWorld(rect.Box().Center());
}

engine::Vec2 SizeInWorld(const engine::Rect& rect) {
    const engine::Matrix world = rect.GetNode().WorldMatrix();
    return {rect.Width() * std::hypot(world.XX, world.YX), rect.Height() * std::hypot(world.XY, world.YY)};
}

}  // namespace

Flight& Flight::Lift(const engine::Node& picture) {
    engine::Node& sky = engine::Singleton<Sky>().Get();
    const engine::Rect& original = engine::RectOf(picture);
    const engine::Matrix seen = picture.WorldMatrix(), above = sky.WorldMatrix();
    engine::Node& copy = engine::Clone(picture, &sky);
    engine::Rect& rect = engine::RectOf(copy);
    rect.Anchors = {};
    rect.Pivot = {0.5f, 0.5f};
    rect.SizeDelta = original.Size();
    // A picture from a mirrored window stays mirrored while it flies.
    copy.Scale = {seen.XX / above.XX, seen.YY / above.YY};
    copy.SetWorldPosition(MiddleOf(original));
    return copy.Add<Flight>();
}

void Flight::To(const engine::Rect& place, const FlightPath& path, Callback onLanded) {
    engine::Kill(_way);
    _place = place;
    _size = path.Size;
    engine::Rect& rect = engine::RectOf(GetNode());
    const float rise = path.Rise * rect.Height() * GetNode().Scale.Y;
    _way = engine::Sequence(*this)
               .Append(engine::MoveY(rect, rect.Pos.Y + rise, rise > 0 ? path.RiseSeconds : 0)
                           .Ease(engine::Ease::OutCubic))
               .Call([this] {
                   _start = GetNode().Position();
                   _startScale = GetNode().Scale.Y;
               })
               .Append(engine::Value(*this, 0.0f, 1.0f, path.Seconds, [this](float share) { Follow(share); })
                           .Ease(path.Ease))
               .Delay(path.Delay)
               .Unscaled()
               .OnComplete([this, onLanded = std::move(onLanded)] {
                   if (onLanded) onLanded();
                   engine::Destroy(GetNode());
               });
}

void Flight::Follow(float share) {
    engine::Node& node = GetNode();
    if (const engine::Rect* place = _place.Get()) {
        const engine::Vec2 there = SizeInWorld(*place), own = SizeInWorld(engine::RectOf(node));
        _goal = MiddleOf(*place);
        _goalScale = node.Scale.Y * _size * std::min(there.X / own.X, there.Y / own.Y);
    }
    const float scale = engine::Lerp(_startScale, _goalScale, share);
    node.Scale = {std::copysign(scale, node.Scale.X), scale};
    node.SetWorldPosition(engine::Lerp(node.Parent()->ToWorld(_start), _goal, share));
}

}  // namespace ui
