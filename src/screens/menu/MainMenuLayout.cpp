#include "screens/menu/MainMenuLayout.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

namespace screens {

namespace {

constexpr float LargeMark = 120, SmallMark = 64;
// The places of the logo's mark and name while there are no banners, from the logo's middle.
constexpr engine::Vec2 MarkAlone{0, 32}, NameAlone{0, -64};
constexpr float Corner = 32.5f / LargeMark, Edge = 4 / LargeMark;

}  // namespace

void MainMenuLayout::Fields(engine::Visitor& visit) {
    VISIT(_banners, _mark, _edge, _name, _upperTrack, _lowerTrack, _spacing, _trackDistance);
}

void MainMenuLayout::Arrive() {
    // The arrows in the background slide in by a change of their pivots, because their positions change when
    // the device is turned. `way` is the distance, as a share of an arrow's length.
    constexpr float way = 0.2f, seconds = 0.9f;
    engine::Kill(_arrival, engine::Finish::Complete);
    const auto glide = [](engine::Rect& track) {
        return engine::To(track, &engine::Rect::Pivot, {0.5f, 0.5f}, seconds)
            .From(engine::Vec2{0.5f + way, 0.5f})
            .Ease(engine::Ease::OutCubic);
    };
    _arrival = engine::Sequence(*this).Join(glide(*_upperTrack)).Join(glide(*_lowerTrack));
}

void MainMenuLayout::Arrange() {
    const float line = _banners->Room();
    const float name = _name->PreferredWidth();
    const float left = -(SmallMark + _spacing + name) / 2;
    const engine::Vec2 markInLine{left + SmallMark / 2, 0};
    const engine::Vec2 nameInLine{left + SmallMark + _spacing + name / 2, 0};

    const float size = engine::Lerp(LargeMark, SmallMark, line);
    const engine::Vec2 middle = engine::Lerp(MarkAlone, markInLine, line);
    const auto put = [](engine::Node& node, engine::Vec2 at, float side) {
        engine::Rect& rect = engine::RectOf(node);
        rect.Pos = at;
        rect.SizeDelta = {side, side};
    };
    put(_mark->GetNode(), middle, size);
    put(_edge->GetNode(), {middle.X, middle.Y - Edge * size}, size);
    _edge->Corner = Corner * size;
    engine::RectOf(_name->GetNode()).Pos = engine::Lerp(NameAlone, nameInLine, line);
    const engine::Vec2 window = Get<engine::Rect>()->Size();
    const engine::Vec2 tracks =
        window.X > window.Y ? _tracksBeside : engine::Vec2{_trackDistance, -_trackDistance};
    PutTrack(*_upperTrack, tracks.X);
    PutTrack(*_lowerTrack, tracks.Y);
}

void MainMenuLayout::PutTrack(engine::Rect& track, float fromMark) const {
    track.Pos.Y = 0;
    const float logo = track.GetNode().Parent()->ToLocal(_mark->GetNode().Parent()->WorldPosition()).Y;
    track.Pos.Y = (logo + fromMark - track.PlacedAt().Y) * _banners->Room();
}

}  // namespace screens
