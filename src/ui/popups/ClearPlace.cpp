#include "ui/popups/ClearPlace.h"

#include "ui/kit/BadgeButton.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/kit/TabBarController.h"
#include "ui/windows/AbstractWindowView.h"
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

Span SpanOf(const engine::Node& node, const engine::Node& space) {
    const auto corners = engine::RectOf(node).WorldCorners();
    const engine::Vec2 low = space.ToLocal(corners[0]), high = space.ToLocal(corners[2]);
    return {low.Y, high.Y, std::abs(high.X - low.X)};
}

/// The buttons of all other visible windows, in the coordinates of `space`.
std::vector<Span> ButtonsBelow(const engine::Node& space) {
    std::vector<Span> all;
    const auto* windows = space.InParents<WindowsManager>();
    if (!windows) return all;
    const auto isBelow = [own = space.InParents<AbstractWindowView>()](const engine::Node& node) {
        const auto* window = node.InParents<AbstractWindowView>();
        // A hidden window with a CanvasGroup, such as the menu, is still active: it is only transparent.
        const auto* group = window ? window->Get<engine::CanvasGroup>() : nullptr;
        return node.ActiveInTree() && window != own && (!group || group->Alpha > 0);
    };
    for (const auto* button : windows->GetNode().AllBelow<PressableButton>()) {
        // Only real buttons count. Cards, cells and rows can be pressed, too, but one of them is always at
        // the edge of a panel.
        const bool isPlain = button->Get<QuellAnimatedButton>() || button->Get<BadgeButton>();
        if (!isPlain || !isBelow(button->GetNode())) continue;
        // A button that the panel hides must end this far above the panel's lower edge, in units. Otherwise
        // the button could be seen beside the panel's round corners.
        constexpr float lip = 6;
        all.push_back(SpanOf(button->GetNode(), space));
        all.back().Bottom -= lip;
    }
    for (auto* tab : windows->GetNode().AllBelow<TabBarButton>()) {
        if (!isBelow(tab->GetNode())) continue;
        // Only the icon and the name of a tab count. The room around them may be covered.
        const Span icon = SpanOf(tab->Icon().GetNode(), space), name = SpanOf(tab->Text().GetNode(), space);
        all.push_back({std::min(icon.Bottom, name.Bottom), std::max(icon.Top, name.Top), name.Width});
    }
    return all;
}

/// Whether the panel covers a part of the button, but not the whole button.
bool Cuts(Span panel, Span button) {
    const bool isApart = panel.Bottom >= button.Top || panel.Top <= button.Bottom;
    const bool isHidden =
        panel.Bottom <= button.Bottom && panel.Top >= button.Top && panel.Width >= button.Width;
    return !isApart && !isHidden;
}

}  // namespace

void ClearPlace::OnLate(float) {
    auto& group = *Get<engine::LineGroup>();
    const engine::Rect& place = *Get<engine::Rect>();
    const auto [width, height] = engine::RectOf(*GetNode().Children().front()).Size();
    const engine::Vec2 now{place.Height(), height};
    const bool isAboveKeyboard = place.OffsetMin().Y > 0;
    if (isAboveKeyboard) return;
    if (std::exchange(_placedFor, now) != now)
        // The panel's place is checked twice, because at the first time after a turn of the device the
        // windows below still have their old layout.
        _looks = 2;
    if (_looks == 0) return;
    --_looks;

    // The window may still be growing, so everything is measured in the space around the window.
    constexpr float between = 8;
    const float floor = place.PlacedAt().Y + place.Box().Min().Y + group.Padding.Bottom;
    const float spare = place.Height() - group.Padding.Height() - height;
    group.Align.Y = 0.5f;
    if (spare <= 0) return;
    const std::vector<Span> buttons = ButtonsBelow(*GetNode().Parent());
    const float middle = floor + spare / 2;
    float best = middle;
    const auto badness = [&, width = width, height = height](float bottom) {
        const Span panel{bottom, bottom + height, width};
        const auto cut = std::ranges::count_if(buttons, [&](Span button) { return Cuts(panel, button); });
        return std::pair(cut, std::abs(bottom - middle));
    };
    for (const Span& button : buttons) {
        for (const float bottom :
            {button.Top + between, button.Bottom, button.Top - height, button.Bottom - between - height}) {
            const bool hasRoom = bottom >= floor && bottom <= floor + spare;
            if (hasRoom && badness(bottom) < badness(best)) best = bottom;
        }
    }
    group.Align.Y = 1 - (best - floor) / spare;
}

}  // namespace ui
