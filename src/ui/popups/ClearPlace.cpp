#include "ui/popups/ClearPlace.h"

#include "ui/kit/BadgeButton.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/kit/TabBarController.h"
#include "ui/windows/WindowsManager.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace ui {

namespace {

struct Span {
    float Bottom, Top;
    float Width;
};

/// What a finger may press in the other windows on the screen, in the coordinates of `space`.
class ButtonsBelow {
public:
    explicit ButtonsBelow(const engine::Node& space) : _space(space) {
        const auto* windows = space.InParents<WindowsManager>();
        if (!windows) return;
        const engine::Node* own = &space;
        while (own->Parent() && own->Parent() != &windows->GetNode()) own = own->Parent();
        for (const auto& window : windows->GetNode().Children()) {
            if (window.get() == own || !window->ActiveInTree()) continue;
            for (const auto* button : window->AllBelow<PressableButton>()) {
                // Not cards, cells and rows: there is always one at a panel's edge.
                if (button->Get<QuellAnimatedButton>() || button->Get<BadgeButton>()) Add(button->GetNode());
            }
            for (const auto* tab : window->AllBelow<TabBarButton>()) AddTab(tab->GetNode());
        }
    }

    /// How many of them such a panel would cover by half.
    std::ptrdiff_t CutBy(Span panel) const {
        return std::ranges::count_if(_all, [&](const Span& each) {
            const bool isApart = panel.Bottom >= each.Top || panel.Top <= each.Bottom;
            const bool isHidden =
                panel.Bottom <= each.Bottom && panel.Top >= each.Top && panel.Width >= each.Width;
            return !isApart && !isHidden;
        });
    }
    const std::vector<Span>& All() const { return _all; }

private:
    Span SpanOf(const engine::Node& node) const {
        const auto corners = engine::RectOf(node).WorldCorners();
        const engine::Vec2 low = _space.ToLocal(corners[0]), high = _space.ToLocal(corners[2]);
        return {low.Y, high.Y, std::abs(high.X - low.X)};
    }
    void Add(const engine::Node& button) {
        constexpr float lip = 4;
        if (!button.ActiveInTree()) return;
        const Span face = SpanOf(button);
        _all.push_back({face.Bottom - lip, face.Top, face.Width});
    }
    /// Its icon and its name; the room around them may be covered.
    void AddTab(const engine::Node& tab) {
        if (!tab.ActiveInTree()) return;
        const Span icon = SpanOf(*tab.Children().front()), name = SpanOf(*tab.Children().back());
        _all.push_back({std::min(icon.Bottom, name.Bottom), std::max(icon.Top, name.Top), name.Width});
    }

    const engine::Node& _space;
    std::vector<Span> _all;
};

}  // namespace

void ClearPlace::OnLate(float) {
    auto& group = *Get<engine::LineGroup>();
    const engine::Rect& place = *Get<engine::Rect>();
    const auto [width, height] = engine::RectOf(*GetNode().Children().front()).Size();
    const engine::Vec2 now{place.Height(), height};
    const bool isAboveKeyboard = place.OffsetMin().Y > 0;
    if (isAboveKeyboard) return;
    if (std::exchange(_placedFor, now) != now)
        _looks = 2;  // turned, the windows below lie anew a frame later
    if (_looks == 0) return;
    --_looks;

    // The window may still be growing, so all is measured from outside of what grows.
    constexpr float between = 8;
    const float floor = place.PlacedAt().Y + place.Box().Min().Y + group.Padding.Bottom;
    const float spare = place.Height() - group.Padding.Height() - height;
    group.Align.Y = 0.5f;
    if (spare <= 0) return;
    const ButtonsBelow buttons(*GetNode().Parent());
    const float middle = floor + spare / 2;
    float best = middle;
    const auto badness = [&, width = width, height = height](float bottom) {
        return std::pair(buttons.CutBy({bottom, bottom + height, width}), std::abs(bottom - middle));
    };
    for (const Span& button : buttons.All()) {
        for (const float bottom :
            {button.Top + between, button.Bottom, button.Top - height, button.Bottom - between - height}) {
            const bool hasRoom = bottom >= floor && bottom <= floor + spare;
            if (hasRoom && badness(bottom) < badness(best)) best = bottom;
        }
    }
    group.Align.Y = 1 - (best - floor) / spare;
}

}  // namespace ui
