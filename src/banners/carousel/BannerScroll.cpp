#include "banners/carousel/BannerScroll.h"

#include "engine/input/Input.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace banners {

namespace {

constexpr float SmallestWay = 0.5f;  // units; the strip doesn't scroll shorter distances

/// Half the width of a group of banners: as many as fit on a screen.
float HalfGroup(const CarouselLayout& layout) {
    const auto count = static_cast<float>(layout.PerScreen());
    return (count * (layout.BannerSize().X + layout.Spacing()) - layout.Spacing()) / 2;
}

template <class Position>
int Nearest(float x, int count, Position position) {
    int nearest = 0;
    for (int i = 1; i < count; ++i) {
        if (std::abs(position(i) - x) <= std::abs(position(nearest) - x)) nearest = i;
    }
    return nearest;
}

}  // namespace

void BannerScroll::Use(const CarouselLayout& layout) {
    _layout = layout;
    View().Content->SetWidth(layout.ContentWidth());
}

void BannerScroll::SetIsOn(bool isOn) {
    _isOn = isOn;
    if (isOn) return;
    engine::Kill(_way, engine::Finish::Complete);
    _wasTouched = false;
}

void BannerScroll::GoToStart() {
    engine::Kill(_way, engine::Finish::Complete);
    View().SetPosition({0, 1});
}

// ---- Scrolling without a finger

float BannerScroll::Hidden() const {
    return std::max(View().Content->Width() - ViewWidth(), 0.0f);
}

float BannerScroll::Middle() const {
    return ViewWidth() / 2 + View().Position().X * Hidden();
}

void BannerScroll::SetMiddle(float x) {
    if (Hidden() > 0) View().SetPosition({(x - ViewWidth() / 2) / Hidden(), 1});
}

float BannerScroll::Reachable(float x) const {
    const float half = ViewWidth() / 2;
    return std::clamp(x, half, half + Hidden());
}

float BannerScroll::Focus(float x, float speed) {
    if (!_isOn || View().IsDragged()) return 0;
    engine::Kill(_way);
    View().StopMovement();
    _wasTouched = false;
    const float way = std::abs(Reachable(x) - Middle());
    if (way < SmallestWay) return 0;
    const BannersLayoutSettings& settings = _layout->Settings();
    const float seconds =
        std::min(way / (speed > 0 ? speed : settings.ScrollSpeed), settings.MaxScrollDuration);
    _goal = x;
    _way = engine::Value(*this, Middle(), Reachable(x), seconds, [this](float middle) { SetMiddle(middle); })
               .Ease(MoveCurve)
               .OnKill([this] { _goal.reset(); });
    return seconds;
}

void BannerScroll::Follow(float x) {
    const float before = std::exchange(_followed, Reachable(x));
    if (!_isOn || _wasTouched || _way.Active() || View().IsDragged()) return;
    if (std::abs(before - Middle()) > SmallestWay) {  // the player has scrolled away
        Focus(x);
    } else {
        SetMiddle(_followed);
    }
}

void BannerScroll::Snap() {
    // While the strip still moves from a finger, `OnLate` waits until it is slow.
    if (!_wasTouched) SnapTo(_goal.value_or(Middle()));
}

void BannerScroll::SnapTo(float middle) {
    const CarouselLayout& layout = *_layout;
    const BannersLayoutSettings& settings = layout.Settings();
    const float half = ViewWidth() / 2;
    if (!settings.SnapToEdges) {
        const auto groupMiddle = [&](int first) { return layout.Left(first) + HalfGroup(layout); };
        const int groups = layout.Count() - layout.PerScreen() + 1;
        Focus(groupMiddle(Nearest(middle, groups, groupMiddle)), settings.SnapSpeed);
        return;
    }
    const auto left = [&](int place) { return layout.Left(place); };
    const auto right = [&](int place) { return layout.Right(place); };
    const int first = Nearest(middle - half, layout.Count(), left);
    const int last = Nearest(middle + half, layout.Count(), right);
    const bool isLeftNearer = std::abs(left(first) - middle + half) < std::abs(right(last) - middle - half);
    // The margins before the first and after the last banner may be wide. They are shown whole.
    const float start = first == 0 ? 0 : left(first) - 2 * layout.Spacing() + half;
    const float end =
        last == layout.Count() - 1 ? layout.ContentWidth() : right(last) + 2 * layout.Spacing() - half;
    Focus(isLeftNearer ? start : end, settings.SnapSpeed);
}

// ---- Scrolling by a finger or the mouse wheel

void BannerScroll::OnWheel(engine::PointerEvent& event) {
    if (Hidden() == 0 || _way.Active() || _wasTouched) return;
    const float step = _layout->BannerSize().X + _layout->Spacing();
    SnapTo(Middle() + std::copysign(step, event.Wheel.X - event.Wheel.Y));
}

void BannerScroll::OnLate(float) {
    if (!_isOn) return;
    if (View().IsDragged()) {
        engine::Kill(_way);
        _wasTouched = true;
        return;
    }
    if (!_wasTouched || !engine::Input().Touches().empty()) return;
    const float middle = Middle();
    const bool isCaught = std::abs(View().Velocity().X) < _layout->Settings().SnapVelocityThreshold;
    // A strip that was pulled beyond its end returns by itself.
    const bool isPulledOver = std::abs(Reachable(middle) - middle) > SmallestWay;
    if (!isCaught || isPulledOver) return;
    _wasTouched = false;
    Snap();
}

}  // namespace banners
