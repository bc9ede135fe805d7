#pragma once

#include "engine/base/Curve.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

namespace ui {

/// How a picture travels. Times are seconds.
struct FlightPath {
    float Seconds = 0.6f;
    engine::Curve Ease = engine::Ease::InSine;
    float Rise = 0;  // first so many of its own heights up
    float RiseSeconds = 0.2f;
    float Delay = 0;  // before all that
    /// How large it lands, as a share of the place where it does.
    float Size = 1;
};

/// Carries a picture from one place to another, above all windows:
///   Flight& flight = Flight::Lift(*_star);        // a copy: hide the star, or let its window close
///   flight.To(day, {.Rise = 0.5f}, [this] { ShowDone(); });
/// Between the two it stays where it was lifted, whatever opens below. It goes by itself when it has landed,
/// and scene changes don't stop it.
class Flight final : public engine::Component {
public:
    static Flight& Lift(const engine::Node& picture);

    /// It follows the place, should that move. If the place goes, the picture flies to where it was last.
    void To(const engine::Rect& place, const FlightPath& path = {}, Callback onLanded = {});
    /// The device doesn't turn the screen before the picture has landed.
    void KeepScreen();

    void OnDestroy() override;

private:
    void Follow(float share);

    engine::Ref<const engine::Rect> _place;
    engine::Vec2 _start, _goal;  // of the middle, in the world
    float _startScale = 1, _goalScale = 1;
    float _size = 1;
    engine::Tween _way;
    bool _keepsScreen = false;
};

}  // namespace ui
