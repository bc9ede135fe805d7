#pragma once

#include "engine/input/ScrollView.h"
#include "engine/layout/LayoutSource.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <vector>

namespace ui {

/// Pages side by side, one shown at a time: swiped, turned by tapping a dot, or by code. A page is made when
/// it is shown first or lies beside the one that is. From kit/pager, with kit/dots where they belong:
///   <Node name="pages" from="kit/pager"><Pager dots="../dots"/></Node>
/// With `fitsTallest` it is as high as its highest page, and all are made at once.
class Pager final : public engine::Component,
                    public engine::LayoutSource,
                    public engine::BeginDrag,
                    public engine::Drag,
                    public engine::EndDrag {
public:
    using Needs = engine::With<engine::ScrollView>;
    void Fields(engine::Visitor& visit);

    /// Puts what belongs there into an empty page.
    using MakePage = std::function<void(int page, engine::Node& parent)>;
    /// In place of the earlier pages.
    void SetPages(int count, MakePage make, int first = 0);

    int PageCount() const { return static_cast<int>(_pages.size()); }
    int CurrentPage() const { return _current; }
    /// False beyond the ends, where it stays as it is.
    bool TurnTo(int page, bool isAnimated = true);

    /// The player turned it by finger or dot: to this page, from that one. They are equal when a page was
    /// caught on its way and let go again.
    engine::Event<int, int> Turned;
    /// Without swipes there remain dots and code.
    void SetIsSwipeable(bool isSwipeable) { Get<engine::ScrollView>()->SetEnabled(isSwipeable); }

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    int LayoutPriority() const override { return 1; }  // a height in the template is for pages that tell none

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
    void TurnByPlayer(int page);

    engine::Ref<engine::Node> _dots;  // a row: the lit dot, and one of the others, which is copied

    bool _fitsTallest = false;

    std::vector<Page> _pages;
    MakePage _make;
    int _current = 0;
    engine::Tween _slide;
    bool _isPulled = false;
    bool _isCaught = false;  // the finger stopped a page on its way
    float _pullStart = 0;
};

}  // namespace ui
