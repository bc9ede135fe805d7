#include "banners/carousel/BannerScroll.h"

#include "banners/carousel/Motion.h"
#include "engine/input/Input.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace banners {

namespace {

constexpr float SmallestWay = 0.5f;   // units; nobody sees less
constexpr float BeforeReturn = 1.0f;  // seconds for the last one that came

/// Half the width of the banners that a screen is made for.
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

void BannerScroll::Start(std::function<CarouselLayout()> layout, const BannersLayoutSettings& settings) {
    _layout = std::move(layout);
    _settings = &settings;
}

void BannerScroll::SetIsOn(bool isOn) {
    _isOn = isOn;
    if (isOn) return;
    if (_return.Active()) GoToStart();
    engine::Kill(_way, engine::Finish::Complete);
    _wasTouched = false;
}

void BannerScroll::UpdateWidth() {
    View().Content->SetWidth(_layout().ContentWidth());
}

void BannerScroll::GoToStart() {
    engine::Kill(_return);
    engine::Kill(_way, engine::Finish::Complete);
    View().SetPosition({0, 1});
}

void BannerScroll::ReturnToStart() {
    engine::Kill(_return);
    _return = engine::After(*this, BeforeReturn, [this] { SnapLeft(0); });
}

void BannerScroll::Realign() {
    UpdateWidth();
    if (!_isOn || View().IsDragged()) return;
    if (!NeedsScrolling()) return GoToStart();
    _goal ? Focus(*_goal) : Snap();
}

// ---- Programmed scrolls ---------------------------------------------------------------------------------

bool BannerScroll::NeedsScrolling() const {
    return View().Content->Width() > ViewWidth() + SmallestWay;
}

float BannerScroll::Middle() const {
    const float hidden = View().Content->Width() - ViewWidth();
    return ViewWidth() / 2 + (NeedsScrolling() ? View().Position().X * hidden : 0);
}

float BannerScroll::SecondsTo(float x, float speed) const {
    return std::min(std::abs(x - Middle()) / speed, _settings->MaxScrollDuration);
}

float BannerScroll::Focus(float x, float speed) {
    if (!_isOn || View().IsDragged()) return 0;
    engine::Kill(_way);
    _wasTouched = false;
    if (!NeedsScrolling()) return 0;
    const float half = ViewWidth() / 2;
    const float reached = std::clamp(x, half, View().Content->Width() - half);
    if (std::abs(reached - Middle()) < SmallestWay) return 0;
    const float seconds = SecondsTo(reached, speed > 0 ? speed : _settings->ScrollSpeed);
    _goal = x;
    _way = engine::ScrollX(View(), (reached - half) / (View().Content->Width() - 2 * half), seconds)
               .Ease(MoveCurve)
               .OnKill([this] { _goal.reset(); });
    return seconds;
}

float BannerScroll::SnapTo(int place) {
    return _layout().Center(place) > Middle() ? SnapRight(place) : SnapLeft(place);
}

float BannerScroll::SnapLeft(int place) {
    const CarouselLayout layout = _layout();
    const float half = ViewWidth() / 2;
    if (place == 0) return Focus(half);
    if (place == layout.Count() - 1) return Focus(layout.ContentWidth() - half);
    if (_settings->SnapToEdges) return Focus(layout.Left(place) - 2 * layout.Spacing() + half);
    return Focus(layout.Left(place) + HalfGroup(layout));
}

float BannerScroll::SnapRight(int place) {
    const CarouselLayout layout = _layout();
    const float half = ViewWidth() / 2;
    if (place == 0) return Focus(half);
    if (place == layout.Count() - 1) return Focus(layout.ContentWidth() - half);
    if (_settings->SnapToEdges) return Focus(layout.Right(place) + 2 * layout.Spacing() - half);
    return Focus(layout.Right(place) - HalfGroup(layout));
}

float BannerScroll::Snap() {
    const CarouselLayout layout = _layout();
    const float middle = Middle(), half = ViewWidth() / 2;
    if (!_settings->SnapToEdges) {
        const auto groupMiddle = [&](int first) { return layout.Left(first) + HalfGroup(layout); };
        const int groups = layout.Count() - layout.PerScreen() + 1;
        return Focus(groupMiddle(Nearest(middle, groups, groupMiddle)), _settings->SnapSpeed);
    }
    const auto left = [&](int place) { return layout.Left(place); };
    const auto right = [&](int place) { return layout.Right(place); };
    const int first = Nearest(middle - half, layout.Count(), left);
    const int last = Nearest(middle + half, layout.Count(), right);
    const bool isLeftNearer = std::abs(left(first) - middle + half) < std::abs(right(last) - middle - half);
    const float edge =
        isLeftNearer ? left(first) - 2 * layout.Spacing() + half : right(last) + 2 * layout.Spacing() - half;
    return Focus(edge, _settings->SnapSpeed);
}

// ---- After a finger -------------------------------------------------------------------------------------

void BannerScroll::OnLate(float) {
    if (!_isOn) return;
    if (View().IsDragged()) {
        engine::Kill(_return);
        engine::Kill(_way);
        _wasTouched = true;
        return;
    }
    if (!_wasTouched || !engine::Input().Touches().empty()) return;
    const float position = View().Position().X;
    const bool isCaught = std::abs(View().Velocity().X) < _settings->SnapVelocityThreshold;
    const bool isPulledOver = position < 0 || position > 1;  // it comes back by itself
    if (!isCaught || isPulledOver) return;
    _wasTouched = false;
    Snap();
}

}  // namespace banners
