#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"
#include "ui/kit/Curves.h"

#include <optional>
#include <vector>

namespace ui {

/// What a held button does. Times are seconds.
struct PressMotion {
    void Fields(engine::Visitor& visit);

    float Duration = 0.15f;
    float DurationBack = 0.3f;
    float PressedScale = 0.97f;
    engine::Curve Curve = DefaultCurve;
};

/// A button whose face sinks onto its lip under a finger, and shrinks a little, while the place that can be
/// touched stays as it is. By itself it serves cards and rows; kinds with colors for each state say which and
/// paint them.
class PressableButton : public engine::Button, public core::IFollowsFeatureScope {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnFeatureScope() override;
    void OnState(engine::ButtonState state, bool isInstant) override;

protected:
    /// The colors of all parts, in an order that only the kind itself knows.
    using Look = std::vector<engine::Color>;
    virtual Look LookOf(engine::ButtonState) const { return {}; }
    virtual void Paint(const Look&) {}

    /// Goes to the colors of the present state in so many seconds.
    void Repaint(float seconds = 0);

    PressMotion Motion() const { return _motion.value_or(PressMotion()); }

    std::optional<PressMotion> _motion;  // none: the usual one of its kind

private:
    void Press(float share);

    engine::Ref<engine::Node> _face;
    bool _enableAnimations = true;                             // off: it looks the same in every state
    engine::ButtonState _state = engine::ButtonState::Normal;  // the one that it shows
    float _pressed = 0;                                        // 1: all the way down
    Look _shown;
    engine::Tween _press, _fade;
};

}  // namespace ui
