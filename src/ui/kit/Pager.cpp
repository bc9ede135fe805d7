#include "ui/kit/Pager.h"

#include "core/runtime/Delays.h"
#include "engine/draw/Camera.h"
#include "engine/input/Button.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/Clone.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace ui {

namespace {

constexpr float ShortestSwipe = 15;  // units; after a shorter swipe the page goes back

}  // namespace

void Pager::Fields(engine::Visitor& visit) {
    VISIT(_dots, _fitsTallest, _turnSeconds, _turnEase);
}

void Pager::SetPages(int count, MakePage make, int first) {
    engine::Kill(_slide);
    _isPulled = false;  // a finger that holds an old page turns none of the new ones
    for (const Page& page : std::exchange(_pages, {})) {
        if (page.Parent) engine::Destroy(*page.Parent);
    }
    _make = std::move(make);
    _current = std::clamp(first, 0, std::max(count - 1, 0));
    // The row is as wide as all its pages together, on every device.
    const auto width = static_cast<float>(std::max(count, 1));
    Row().Anchors.Max.X = width;
    for (int i = 0; i < count; ++i) {
        engine::Node& parent = Row().GetNode().Add("page");
        const auto place = static_cast<float>(i);
        parent.Add<engine::Rect>().Fill();
        engine::RectOf(parent).Anchors = {{place / width, 0}, {(place + 1) / width, 1}};
        _pages.push_back({parent});
    }
    if (count > 0) Make(_current);
    for (int i = 0; _fitsTallest && i < count; ++i) Make(i);
    ShowDots();
    Select(_current);
    Place();
    OnEnable();
}

void Pager::OnEnable() {
    // The pages beside the first one are made later, so that the first one is visible sooner.
    core::DelayFrames(
        *this, [this] { MakeNeighbours(); }, 2);
}

void Pager::Make(int page) {
    if (page < 0 || page >= PageCount()) return;
    Page& made = _pages[page];
    if (!std::exchange(made.IsMade, true)) _make(page, *made.Parent);
}

void Pager::MakeNeighbours() {
    Make(_current + 1);
    Make(_current - 1);
}

engine::LayoutWishes Pager::Wishes(engine::Axis axis) {
    if (!_fitsTallest || axis == engine::Axis::Horizontal) return {};
    float tallest = 0;
    for (const Page& page : _pages) {
        for (const auto& content : page.Parent->Children()) {
            tallest = std::max(tallest, engine::WishesOf(engine::RectOf(*content), axis).Preferred);
        }
    }
    if (tallest <= 0) return {};
    return {.Min = tallest, .Preferred = tallest};
}

float Pager::PlaceOf(int page) const {
    return -static_cast<float>(page) * Get<engine::Rect>()->Width();
}

void Pager::Place() {
    // The pages beside the visible one are usually made when the pager's movement ends. The movement is
    // stopped here, so these pages are made now.
    if (_slide.Playing()) MakeNeighbours();
    engine::Kill(_slide);
    // When the screen becomes narrower, the row of pages is at first too far to the side. The scroll view
    // then starts to move the row back, and this movement is stopped here.
    Get<engine::ScrollView>()->StopMovement();
    Row().Pos.X = PlaceOf(_current);
}

// ---- Turning the pages

bool Pager::TurnTo(int page, bool isAnimated) {
    if (page < 0 || page >= PageCount()) return false;
    if (std::exchange(_isPulled, false)) {
        // A finger holds the old page. Without its scroll view for a moment, it loses hold of the pages.
        SetIsSwipeable(false);
        SetIsSwipeable(true);
    }
    Make(page);
    Select(page);
    engine::Kill(_slide);
    if (!isAnimated) {
        Place();
        MakeNeighbours();
        return true;
    }
    _slide = engine::MoveX(Row(), PlaceOf(page), _turnSeconds).Ease(_turnEase).Unscaled().OnComplete([this] {
        Place();  // the scroll view may still be moving a row that was pulled beyond its end
        MakeNeighbours();
    });
    return true;
}

void Pager::TurnByPlayer(int page) {
    const int from = _current;
    if (!TurnTo(page)) TurnTo(from);  // the player has swiped beyond the first or the last page
    if (_current != from || _isCaught) Turned.Raise(_current, from);
}

void Pager::OnBeginDrag(engine::PointerEvent&) {
    // Whether the finger moves this pager, and not a list that contains the pager.
    _isPulled = Get<engine::ScrollView>()->IsDragged();
    if (!_isPulled) return;
    _isCaught = _slide.Playing();
    engine::Kill(_slide);
    MakeNeighbours();
}

void Pager::OnEndDrag(engine::PointerEvent& event) {
    if (Get<engine::ScrollView>()->IsDragged()) return;  // another finger has taken the pages over
    if (!std::exchange(_isPulled, false)) return;
    // The finger's way, not that of the row, which begins to move later and lags behind beyond its ends.
    const engine::Rect& view = *Get<engine::Rect>();
    const float way =
        engine::FromScreen(view, event.Position).X - engine::FromScreen(view, event.PressPosition).X;
    const int step = way > 0 ? -1 : 1;
    TurnByPlayer(std::abs(way) < ShortestSwipe ? _current : _current + step);
}

// ---- The dots below the pages

void Pager::ShowDots() {
    if (!_dots) return;
    _dots->SetActive(PageCount() > 1);
    auto* button = _dots->Get<engine::Button>();
    button->OnClick.RemoveAll(*this);
    button->OnClick.Add(*this, [this] { TurnByPlayer(_current + (_isForward ? 1 : -1)); });
    while (static_cast<int>(_dots->Children().size()) < PageCount()) {
        engine::Clone(*_dots->Find("other"), _dots.Get());
    }
    _dots->Find("active")->SetIndex(0);
    int place = 0;
    for (const auto& dot : _dots->Children()) dot->SetActive(place++ < PageCount());
}

void Pager::Select(int page) {
    _current = page;
    if (page == 0) _isForward = true;
    if (page + 1 == PageCount()) _isForward = false;
    if (_dots) _dots->Find("active")->SetIndex(page);
}

}  // namespace ui
