#pragma once

#include "engine/input/Button.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace ui {

/// How the kit's controls move, unless they say otherwise.
inline constexpr engine::Curve DefaultCurve{0.25f, 0.1f, 0.25f, 1};

/// What a held button does. Times are seconds.
struct PressMotion {
    static void Fields(PressMotion& self, engine::Visitor& visit);

    float Duration = 0.15f;
    float DurationBack = 0.3f;
    float PressedScale = 0.9f;  // 1: only the colors change
    engine::Curve Curve = DefaultCurve;
};

/// A button that shows a finger by shrinking its face, while the place that can be touched stays as it is.
/// By itself it serves cards and rows; kinds with colors for each state say which and paint them.
class PressableButton : public engine::Button {
public:
    static void Fields(PressableButton& self, engine::Visitor& visit);

    void OnCreate() override;
    void OnState(engine::ButtonState state, bool isInstant) override;

protected:
    /// The colors of all parts, in an order that only the kind itself knows.
    using Look = std::vector<engine::Color>;
    virtual Look LookOf(engine::ButtonState) const { return {}; }
    virtual void Paint(const Look&) {}

    /// Goes to the colors of the present state in so many seconds.
    void Repaint(float seconds = 0);

    PressMotion _motion;

private:
    engine::Ref<engine::Node> _face;
    Look _shown;
    engine::Tween _press, _fade;
};

}  // namespace ui
