#include "banners/carousel/BannerMoves.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace banners {

namespace {

constexpr float GrowTime = 0.4f;
constexpr float SideScale = 0.75f;
constexpr float SlideSpeed = 492.5f;  // units a second
constexpr float AfterScroll = 0.3f;   // seconds between a scroll and the banner that it is about

}  // namespace

BannerMoves::BannerMoves(BannerOrder& order, BannerScroll& scroll, std::function<void()> settled)
    : _order(order), _scroll(scroll), _settled(std::move(settled)) {}

// ---- What there is to do --------------------------------------------------------------------------------

void BannerMoves::Show(BannerSlot& slot, bool isAnimated, bool isSought) {
    slot.Status = ViewStatus::Showing;
    _order.Add(slot);
    Fit(slot);
    _scroll.UpdateWidth();
    const int place = *slot.Index, last = _order.Count() - 1;
    if (!isAnimated) {
        Appear(slot);
        Put(slot);
        MakeRoom(slot);
        slot.Status = ViewStatus::Shown;
        return;
    }
    if (last > 0 && place == last) return Slide(slot, Side::Right, isSought);
    if (last > 0 && place == 0) return Slide(slot, Side::Left, isSought);

    const float wait = isSought ? ScrollToGap(slot) : 0;
    Put(slot);
    MakeRoom(slot, {.Delay = wait});
    Grow(slot, wait + AfterScroll);
}

void BannerMoves::Hide(BannerSlot& slot, bool isAnimated) {
    slot.Status = ViewStatus::Hiding;
    if (!isAnimated) {
        Remove(slot);
        return Go(slot);
    }
    // One that was there in earlier runs goes quietly.
    const int last = _order.Count() - 1;
    const bool isKnown = slot.Data().WasShownBefore.value_or(false);
    if (last > 0 && slot.Index == last && !isKnown) return SlideOut(slot, Side::Right);
    if (last > 0 && slot.Index == 0 && !isKnown) return SlideOut(slot, Side::Left);
    Shrink(slot);
}

void BannerMoves::Remove(BannerSlot& slot) {
    engine::Kill(slot.Way);
    engine::Kill(slot.Growth);
    _order.Remove(slot);
    _scroll.UpdateWidth();
    MakeRoom(slot);
}

void BannerMoves::ShowTogether(const std::vector<BannerSlot*>& slots, bool isAnimated) {
    for (BannerSlot* slot : slots) _order.Add(*slot);
    _scroll.UpdateWidth();
    _scroll.GoToStart();
    for (BannerSlot* slot : _order.Slots()) {
        Fit(*slot);
        Put(*slot);
    }
    for (BannerSlot* slot : slots) {
        slot->Status = ViewStatus::Showing;
        if (isAnimated) {
            Grow(*slot, 0);
        } else {
            Appear(*slot);
            slot->Status = ViewStatus::Shown;
        }
    }
}

void BannerMoves::Refit(const std::vector<BannerSlot*>& all) {
    for (BannerSlot* slot : all) Fit(*slot);
    for (BannerSlot* slot : _order.Slots()) MoveTo(*slot, PlaceOf(*slot), {});
}

void BannerMoves::Finish(BannerSlot& slot) {
    engine::Kill(slot.Growth, engine::Finish::Complete);
    engine::Kill(slot.Way, engine::Finish::Complete);
}

// ---- The ways to come and go ----------------------------------------------------------------------------

void BannerMoves::Slide(BannerSlot& slot, Side from, bool isSought) {
    const CarouselLayout layout = _scroll.Layout();
    const int place = *slot.Index;
    float wait = 0;
    if (isSought && from == Side::Left) wait = _scroll.SnapTo(place);
    if (isSought && from == Side::Right && place > 1) {
        wait = _scroll.Focus(layout.Right(place - 1) + layout.Padding() - _scroll.ViewWidth() / 2);
    }
    const float start = Beyond(from), end = PlaceOf(slot);
    const Pace pace{.Delay = wait + AfterScroll, .Seconds = std::abs(end - start) / SlideSpeed};
    Appear(slot);
    slot.Box().Pos.X = start;
    MakeRoom(slot, pace);
    MoveTo(slot, end, pace);
    if (!isSought) return;
    engine::After(slot, pace.Delay + std::min(pace.Delay, pace.Seconds), [this, &slot, from] {
        from == Side::Left ? _scroll.SnapLeft(*slot.Index) : _scroll.SnapRight(*slot.Index);
    });
}

void BannerMoves::SlideOut(BannerSlot& slot, Side to) {
    const float end = Beyond(to);
    const Pace pace{.Seconds = std::abs(end - slot.Box().Pos.X) / SlideSpeed, .Ease = LeaveCurve};
    _order.Remove(slot);
    MakeRoom(slot, pace);
    MoveTo(slot, end, pace);
}

// Between two others the strip first shows the gap, then the banner in it.
float BannerMoves::ScrollToGap(BannerSlot& slot) {
    const CarouselLayout layout = _scroll.Layout();
    const int place = *slot.Index;
    if (_order.Count() < 2) return 0;
    const float gap = (layout.Right(place - 1) + layout.Left(place)) / 2;
    const float wait = _scroll.Focus(gap);
    const float speed = (layout.Spacing() + layout.BannerSize().X) / GrowTime / 2;
    engine::After(
        slot, wait, [this, &slot, speed] { _scroll.Focus(_scroll.Layout().Center(*slot.Index), speed); });
    engine::After(slot, wait + AfterScroll + GrowTime, [this] { _scroll.Snap(); });
    return wait;
}

void BannerMoves::Grow(BannerSlot& slot, float delay) {
    engine::Kill(slot.Growth, engine::Finish::Complete);
    slot.GetNode().SetActive(true);
    slot.GetNode().Scale = {SideScale, SideScale, 1};
    slot.Group().Alpha = 0;
    slot.Growth = engine::Sequence(slot)
                      .Delay(delay)
                      .Append(engine::Fade(slot.Group(), 1, GrowTime).Ease(ui::Pop))
                      .Join(engine::Scale(slot.GetNode(), 1, GrowTime).Ease(ui::Pop))
                      .OnComplete([&slot] { slot.Status = ViewStatus::Shown; })
                      .OnKill(_settled);
}

void BannerMoves::Shrink(BannerSlot& slot) {
    engine::Kill(slot.Growth, engine::Finish::Complete);
    engine::Kill(slot.Way);
    _order.Remove(slot);
    MakeRoom(slot, {.Delay = GrowTime});
    slot.Growth = engine::Sequence(slot)
                      .Append(engine::Fade(slot.Group(), 0, GrowTime).Ease(ui::Pop))
                      .Join(engine::Scale(slot.GetNode(), SideScale, GrowTime).Ease(ui::Pop))
                      .Wait(Pace().Seconds)  // the others close the gap
                      .OnComplete([this, &slot] { Go(slot); })
                      .OnKill(_settled);
}

// ---- Pieces of them -------------------------------------------------------------------------------------

float BannerMoves::Beyond(Side side) const {
    const CarouselLayout layout = _scroll.Layout();
    const float margin = 2 * (layout.Spacing() + layout.BannerSize().X / 2);
    return side == Side::Left ? -margin : layout.ContentWidth() + margin;
}

void BannerMoves::Put(BannerSlot& slot) const {
    engine::Kill(slot.Way);
    slot.Box().Pos.X = PlaceOf(slot);
}

void BannerMoves::Appear(BannerSlot& slot) {
    slot.GetNode().SetActive(true);
    slot.GetNode().Scale = {1, 1, 1};
    slot.Group().Alpha = 1;
}

void BannerMoves::Go(BannerSlot& slot) {
    slot.GetNode().SetActive(false);
    slot.Status = ViewStatus::Hidden;
    _scroll.UpdateWidth();
}

void BannerMoves::MakeRoom(const BannerSlot& except, const Pace& pace) {
    for (BannerSlot* slot : _order.Slots()) {
        if (slot != &except) MoveTo(*slot, PlaceOf(*slot), pace);
    }
}

// One that is on its way already goes on from where it is.
void BannerMoves::MoveTo(BannerSlot& slot, float x, const Pace& pace) {
    if (!slot.Way.Active() && slot.Box().Pos.X == x) return;
    engine::Kill(slot.Way);
    slot.Way = engine::MoveX(slot.Box(), x, pace.Seconds)
                   .Ease(pace.Ease)
                   .Delay(pace.Delay)
                   .OnComplete([this, &slot] {
                       if (slot.Growth.Active()) return;
                       if (slot.Status == ViewStatus::Showing) slot.Status = ViewStatus::Shown;
                       if (slot.Status == ViewStatus::Hiding) Go(slot);
                   })
                   .OnKill(_settled);
}

}  // namespace banners
