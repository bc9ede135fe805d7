#include "events/preparation/GiftFlight.h"

#include "engine/tween/Targets.h"

#include <utility>

namespace events::preparation {

void GiftFlight::Turn::Fields(engine::Visitor& visit) {
    VISIT(At, Lasts, Degrees);
}
void GiftFlight::Size::Fields(engine::Visitor& visit) {
    VISIT(At, Lasts, Scale);
}
void GiftFlight::Hop::Fields(engine::Visitor& visit) {
    VISIT(At, Lasts, Heights);
}

void GiftFlight::Fields(engine::Visitor& visit) {
    VISIT(_box,
        _lid,
        _all,
        _turns,
        _sizes,
        _hops,
        _framesPerSecond,
        _travelsAt,
        _travelLasts,
        _burstsAt,
        _fadeLasts);
}

void GiftFlight::Take(const engine::Node& gift, const FieldLook& look) {
    engine::Node& node = GetNode();
    ShowPicture(*_box, look.GiftBox);
    ShowPicture(*_lid, look.GiftLid);
    _all->Alpha = 1;
    node.Scale = {1, 1};
    node.Rotation = 0;
    node.SetActive(true);
    node.SetWorldPosition(gift.WorldPosition());
}

engine::Sequence GiftFlight::Fly(const engine::Node& to, std::function<void()> burst) {
    engine::Node& node = GetNode();
    engine::Rect& rect = engine::RectOf(node);
    const float frame = 1 / _framesPerSecond;
    engine::Sequence flight(*this);
    for (const auto& [at, lasts, degrees] : _turns) {
        flight.Insert(at * frame, engine::Rotate(node, degrees, lasts * frame));
    }
    for (const auto& [at, lasts, scale] : _sizes) {
        flight.Insert(at * frame, engine::Scale(node, scale, lasts * frame));
    }
    for (const auto& [at, lasts, heights] : _hops) {
        flight.Insert(at * frame, engine::MoveY(rect, heights * rect.Height(), lasts * frame).Relative());
    }
    flight.Insert(_travelsAt * frame, engine::MoveWorld(node, to.WorldPosition(), _travelLasts * frame));
    flight.CallAt(_burstsAt * frame, std::move(burst));
    flight.Insert(_burstsAt * frame, engine::Fade(*_all, 0, _fadeLasts * frame));
    return flight;
}

}  // namespace events::preparation
