#pragma once

#include "engine/input/ScrollView.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <vector>

namespace ui {

/// Pages side by side, one shown at a time. They are swiped, or turned by code and by tapping a dot. A page is
/// made when it or its neighbour is shown first, or when a finger begins to pull. From kit/pager.
class Pager final : public engine::Component,
                    public engine::BeginDrag,
                    public engine::Drag,
                    public engine::EndDrag {
public:
    using Needs = engine::With<engine::ScrollView>;
    static void Fields(Pager& self, engine::Visitor& visit);

    /// Puts what belongs there into an empty page.
    using MakePage = std::function<void(int page, engine::Node& parent)>;
    /// In place of the earlier pages. Without a maker they stay, as far as there are as many.
    void SetPages(int count, MakePage make, int first = 0);

    int PageCount() const { return static_cast<int>(_pages.size()); }
    int CurrentPage() const { return _current; }
    /// Beyond the ends it stays where it is. With a slide, or at once.
    void TurnTo(int page, bool isAnimated = true);

    /// The player swiped or tapped a dot: the page now shown and the one before. Equal: it was let go where it
    /// was caught, on its way.
    engine::Event<int, int> Turned;
    bool IsSwipeable() const;
    void SetIsSwipeable(bool isSwipeable);

    void OnResized() override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent&) override {}
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    engine::Ref<engine::Node> _dots;    // a row; holds one dot, which is copied
    std::vector<engine::Ref<engine::Node>> _pages;
    MakePage _make;
    int _current = 0;
    engine::Tween _slide;
    bool _isCaught = false;  // the finger stopped a page on its way
    float _dragStart = 0;
};

}  // namespace ui
