#include "ui/windows/Transitions.h"

#include "engine/tween/Targets.h"

#include <utility>

namespace ui {

namespace {

// The distance by which a screen slides: the whole width or height of the screen.
engine::Vec2 Offset(QuellTransitionDirection direction, engine::Vec2 size) {
    switch (direction) {
    case QuellTransitionDirection::FromLeftToRight:
        return {-size.X, 0};
    case QuellTransitionDirection::FromRightToLeft:
        return {size.X, 0};
    case QuellTransitionDirection::UpToDown:
        return {0, size.Y};
    case QuellTransitionDirection::DownToUp:
        return {0, -size.Y};
    }
    return {};
}

template <class Animated>
engine::Rect& ContentOf(engine::Node& window, const Animated* animated) {
    engine::Rect* content = animated ? animated->GetContent() : nullptr;
    return content ? *content : engine::RectOf(window);
}

engine::Tween Slide(engine::Rect& content, engine::Vec2 to, float duration, const engine::Curve& curve) {
    return engine::Move(content, to, duration).Ease(curve).Unscaled();
}

// Adds a last step to the callback: the window goes back to its own place, where it must be when it is shown
// again.
Callback ThenBackToPlace(engine::Rect& content, Callback onComplete) {
    return [content = engine::Ref(content), onComplete = std::move(onComplete)] {
        onComplete();
        if (auto* rect = content.Get()) rect->Pos = {};
    };
}

}  // namespace

QuellTransition::QuellTransition(
    QuellTransitionType type, QuellTransitionDirection direction, float duration, engine::Curve curve)
    : _type(type), _direction(direction), _duration(duration), _curve(curve) {}

void QuellTransition::Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) {
    engine::Rect& old = ContentOf(oldWindow, oldWindow.Get<IAnimatedTransitionWindow>());
    const engine::Vec2 offset = Offset(_direction, old.Size());
    if (_type == QuellTransitionType::Forward) {
        engine::Rect& content = ContentOf(newWindow, newWindow.Get<IAnimatedTransitionWindow>());
        content.Pos = offset;
        Slide(content, {}, _duration, _curve).OnComplete(std::move(onComplete));
    } else {
        oldWindow.SetLast();
        Slide(old, -offset, _duration, _curve).OnComplete(ThenBackToPlace(old, std::move(onComplete)));
    }
}

void QuellTransitionWithFading::Transition(
    engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) {
    QuellTransition::Transition(oldWindow, newWindow, std::move(onComplete));
    engine::Node& covered = _type == QuellTransitionType::Forward ? oldWindow : newWindow;
    if (auto* window = covered.Get<IAnimatedTransitionWindow>()) {
        window->PlayContentBlackoutFade(_type, _duration, _curve);
    }
}

// ---- Panels on tablets

struct ModalWindowTransition::Sides {
    engine::Node& OldWindow;
    engine::Node& NewWindow;
    IAnimatedModalWindow* Old;
    IAnimatedModalWindow* New;
};

namespace {
constexpr float PanelTime = 0.3f;
constexpr float DimTime = 0.15f;
constexpr float CoveredScale = 0.95f;
constexpr float CoveredRise = 12;  // units; this part of a covered panel is visible above the new one
}  // namespace

void ModalWindowTransition::Transition(
    engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) {
    const Sides sides{
        oldWindow, newWindow, oldWindow.Get<IAnimatedModalWindow>(), newWindow.Get<IAnimatedModalWindow>()};
    const bool isForward = _type == QuellTransitionType::Forward;
    if (_openType == ModalOpenType::New) {
        if (isForward) {
            OpenPanel(sides, std::move(onComplete));
        } else {
            ClosePanel(sides, std::move(onComplete));
        }
    } else {
        if (isForward) {
            OpenPage(sides, std::move(onComplete));
        } else {
            ClosePage(sides, std::move(onComplete));
        }
    }
}

void ModalWindowTransition::OpenPanel(const Sides& sides, Callback onComplete) const {
    engine::Rect& panel = ContentOf(sides.NewWindow, sides.New);
    if (sides.New) sides.New->SetBackground(false);
    panel.Pos = {0, -engine::RectOf(sides.OldWindow).Height()};
    Slide(panel, {}, PanelTime, DefaultCurve).OnComplete(std::move(onComplete));
    if (!sides.Old) {
        if (sides.New) sides.New->PlayBackgroundFade(_type, PanelTime, DefaultCurve);
        return;
    }
    engine::Rect& covered = ContentOf(sides.OldWindow, sides.Old);
    const float lostHeight = covered.Height() * (1 - CoveredScale);
    engine::Scale(covered.GetNode(), CoveredScale, PanelTime).Ease(DefaultCurve).Unscaled();
    engine::MoveY(covered, covered.Pos.Y + CoveredRise / CoveredScale + lostHeight / 2, PanelTime)
        .Ease(DefaultCurve)
        .Unscaled();
    engine::After(covered, DimTime, [old = sides.Old, type = _type] {
        old->PlayModalFullBlackout(type, DimTime, DefaultCurve);
    }).Unscaled();
}

void ModalWindowTransition::OpenPage(const Sides& sides, Callback onComplete) const {
    engine::Rect& page = ContentOf(sides.NewWindow, sides.New);
    page.Pos = {page.Width(), 0};
    if (sides.New) {
        sides.New->SetBackground(false);
        sides.New->SetMask(true);
    }
    Slide(page, {}, PanelTime, DefaultCurve)
        .OnComplete([old = engine::Ref(sides.OldWindow),
                        next = engine::Ref(sides.NewWindow),
                        onComplete = std::move(onComplete)] {
            onComplete();
            if (auto* window = old ? old->Get<IAnimatedModalWindow>() : nullptr) window->SetBackground(false);
            if (auto* window = next ? next->Get<IAnimatedModalWindow>() : nullptr) {
                window->SetBackground(true);
                window->SetMask(false);
            }
        });
    if (sides.Old) sides.Old->PlayModalContentBlackout(_type, PanelTime, DefaultCurve);
}

void ModalWindowTransition::ClosePanel(const Sides& sides, Callback onComplete) const {
    engine::Rect& panel = ContentOf(sides.OldWindow, sides.Old);
    sides.OldWindow.SetLast();
    if (sides.New) sides.New->SetBackground(true);
    if (sides.Old) sides.Old->SetBackground(false);
    Slide(panel, {0, -engine::RectOf(sides.OldWindow).Height()}, PanelTime, DefaultCurve)
        .OnComplete(ThenBackToPlace(panel, std::move(onComplete)));
    if (sides.New) {
        engine::Rect& uncovered = ContentOf(sides.NewWindow, sides.New);
        engine::Scale(uncovered.GetNode(), 1, PanelTime).Ease(DefaultCurve).Unscaled();
        engine::MoveY(uncovered, 0, PanelTime).Ease(DefaultCurve).Unscaled();
        sides.New->PlayModalFullBlackout(_type, DimTime, DefaultCurve);
    } else if (sides.Old) {
        sides.Old->PlayBackgroundFade(_type, PanelTime, DefaultCurve);
    }
}

void ModalWindowTransition::ClosePage(const Sides& sides, Callback onComplete) const {
    engine::Rect& page = ContentOf(sides.OldWindow, sides.Old);
    sides.OldWindow.SetLast();
    if (sides.Old) {
        sides.Old->SetBackground(false);
        sides.Old->SetMask(true);
    }
    if (sides.New) sides.New->SetBackground(true);
    Slide(page, {page.Width(), 0}, PanelTime, DefaultCurve)
        .OnComplete(
            ThenBackToPlace(page, [old = engine::Ref(sides.OldWindow), onComplete = std::move(onComplete)] {
                onComplete();
                if (auto* window = old ? old->Get<IAnimatedModalWindow>() : nullptr) window->SetMask(false);
            }));
    if (sides.New) sides.New->PlayModalContentBlackout(_type, PanelTime, DefaultCurve);
}

}  // namespace ui
