#pragma once

#include "engine/base/Curve.h"
#include "engine/layout/Rect.h"
#include "ui/kit/Curves.h"
#include "ui/windows/WindowContract.h"

namespace ui {

enum class QuellTransitionType { Forward, Back };

/// The side from which a window comes when it opens, or to which it goes when it closes.
enum class QuellTransitionDirection { FromLeftToRight, FromRightToLeft, UpToDown, DownToUp };

/// The component on a phone window's root. It knows the content that slides, and makes this content darker
/// while another page slides over it.
class IAnimatedTransitionWindow {
public:
    virtual ~IAnimatedTransitionWindow() = default;
    virtual engine::Rect* GetContent() const = 0;
    virtual void PlayContentBlackoutFade(
        QuellTransitionType type, float duration, const engine::Curve& curve) = 0;
    virtual void DisableBlackout() = 0;
};

/// Slides full screens: the new one over the old one, or the old one away from the new one.
///   windows.Open<AboutWindow>({.Transition = std::make_shared<QuellTransition>(
///       QuellTransitionType::Forward, QuellTransitionDirection::DownToUp)});
class QuellTransition : public IWindowTransition {
public:
    static constexpr float AnimationDuration = 0.3f;

    QuellTransition(QuellTransitionType type,
        QuellTransitionDirection direction,
        float duration = AnimationDuration,
        engine::Curve curve = DefaultCurve);
    void Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) override;

protected:
    QuellTransitionType _type;
    QuellTransitionDirection _direction;
    float _duration;
    engine::Curve _curve;
};

/// Slides pages inside a window as QuellTransition does. The covered page also becomes darker.
class QuellTransitionWithFading final : public QuellTransition {
public:
    using QuellTransition::QuellTransition;
    void Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) override;
};

/// The component on a tablet window's root: a panel over a darker screen.
class IAnimatedModalWindow {
public:
    virtual ~IAnimatedModalWindow() = default;
    virtual engine::Rect* GetContent() const = 0;
    virtual void PlayBackgroundFade(QuellTransitionType type, float duration, const engine::Curve& curve) = 0;
    virtual void SetBackground(bool isOn) = 0;
    /// Makes the whole panel darker while another panel is above it.
    virtual void PlayModalFullBlackout(
        QuellTransitionType type, float duration, const engine::Curve& curve) = 0;
    /// Makes the panel's content darker while another page slides over it.
    virtual void PlayModalContentBlackout(
        QuellTransitionType type, float duration, const engine::Curve& curve) = 0;
    virtual void SetMask(bool isOn) = 0;
};

enum class ModalOpenType {
    New,     // opens a panel over the present window
    Change,  // shows another page in the same panel
};

/// Opens and closes windows on tablets, where they are popups.
class ModalWindowTransition final : public IWindowTransition {
public:
    ModalWindowTransition(QuellTransitionType type, ModalOpenType openType)
        : _type(type), _openType(openType) {}
    void Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) override;

private:
    struct Sides;
    void OpenPanel(const Sides& sides, Callback onComplete) const;
    void OpenPage(const Sides& sides, Callback onComplete) const;
    void ClosePanel(const Sides& sides, Callback onComplete) const;
    void ClosePage(const Sides& sides, Callback onComplete) const;

    QuellTransitionType _type;
    ModalOpenType _openType;
};

}  // namespace ui
