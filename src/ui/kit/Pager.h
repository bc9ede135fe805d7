#pragma once

#include "engine/input/ScrollView.h"
#include "engine/layout/LayoutSource.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <vector>

namespace ui {

/// Pages side by side, with one visible at a time. The player swipes, or code turns the page. A tap on the
/// dots turns to the next page, and from the last one back, page by page. A page is made when it, or one
/// beside it, is shown for the first time. Use the templates kit/pager and kit/dots:
///   <Node name="pages" from="kit/pager"><Pager dots="../dots"/></Node>
/// With `fitsTallest` the pager is as high as its highest page, and all pages are made at once.
class Pager final : public engine::Component,
                    public engine::LayoutSource,
                    public engine::BeginDrag,
                    public engine::Drag,
                    public engine::EndDrag {
public:
    using Needs = engine::With<engine::ScrollView>;
    void Fields(engine::Visitor& visit);

    /// A function that fills the page with this number. The page is still empty.
    using MakePage = std::function<void(int page, engine::Node& parent)>;
    /// Replaces all pages.
    void SetPages(int count, MakePage make, int first = 0);

    int PageCount() const { return static_cast<int>(_pages.size()); }
    int CurrentPage() const { return _current; }
    bool IsTurning() const { return _slide.Playing(); }
    float TurnSeconds() const { return _turnSeconds; }
    /// Turns to the page with this number. Returns false and changes nothing if there is no such page.
    bool TurnTo(int page, bool isAnimated = true);

    /// Raised with the new and the last page, when the player has turned the page by a swipe or the dots.
    /// Both are equal if the player has stopped a page and released it.
    engine::Event<int, int> Turned;
    /// Without swipes the pages are only turned by dots and code.
    void SetIsSwipeable(bool isSwipeable) { Get<engine::ScrollView>()->SetEnabled(isSwipeable); }

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    // With `fitsTallest` the highest page sets the pager's height, and not the height in the template.
    int LayoutPriority() const override { return 1; }

    void OnEnable() override;
    void OnResized() override { Place(); }
    void OnDisable() override { Place(); }
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent&) override {}  // the scroll view moves the pages
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    struct Page {
        engine::Ref<engine::Node> Parent;
        bool IsMade = false;
    };
    engine::Rect& Row() const { return *Get<engine::ScrollView>()->Content; }
    float PlaceOf(int page) const;
    void Place();
    void Make(int page);
    void MakeNeighbours();
    void ShowDots();
    void Select(int page);
    void TurnByPlayer(int page);

    // A row with two dots: a bright one for the visible page, and one to copy for each other page.
    engine::Ref<engine::Node> _dots;

    bool _fitsTallest = false;
    float _turnSeconds = 0.33f;
    engine::Ease _turnEase = engine::Ease::OutQuad;

    std::vector<Page> _pages;
    MakePage _make;
    int _current = 0;
    bool _isForward = true;  // where a tap on the dots leads
    engine::Tween _slide;
    bool _isPulled = false;
    bool _isCaught = false;  // a finger has stopped the moving page
};

}  // namespace ui
