#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"
#include "ui/kit/Curves.h"

#include <optional>
#include <vector>

namespace ui {

/// The movement of a pressed button. Times are in seconds.
struct PressMotion {
    void Fields(engine::Visitor& visit);

    float Duration = 0.15f;
    float DurationBack = 0.3f;
    float PressedScale = 0.97f;
    engine::Curve Curve = DefaultCurve;
};

/// A button whose face moves down onto its lip under a finger, and becomes a little smaller. The area for
/// touches stays the same. Cards and rows use it directly. Derived buttons also have colors for each state.
class PressableButton : public engine::Button, public core::IFollowsFeatureScope {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnFeatureScope() override;
    void OnState(engine::ButtonState state, bool isInstant) override;

protected:
    /// The colors of all parts of the button. Only the derived class knows the order of the parts.
    using Look = std::vector<engine::Color>;
    virtual Look LookOf(engine::ButtonState) const { return {}; }
    virtual void Paint(const Look&) {}

    /// The button changes to the colors of its present state, during this many seconds.
    void Repaint(float seconds = 0);

    PressMotion Motion() const { return _motion.value_or(PressMotion()); }
    /// Whether a very short press is shown whole before the button goes back.
    virtual bool ShowsShortPress() const { return false; }

    std::optional<PressMotion> _motion;  // none: the usual movement of this kind of button

private:
    void Press(float share);

    engine::Ref<engine::Node> _face;
    bool _enableAnimations = true;  // false: the button looks the same in every state
    engine::ButtonState _state = engine::ButtonState::Normal;  // the state that the button shows now
    float _pressed = 0;  // how far the button is pressed: 0 is not at all, 1 is completely
    Look _shown;
    engine::Tween _press, _fade;
};

}  // namespace ui
