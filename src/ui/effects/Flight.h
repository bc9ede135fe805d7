#pragma once

#include "core/runtime/CoreDeviceOrientationManager.h"
#include "engine/base/Curve.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <optional>

namespace ui {

/// How a picture flies. Times are in seconds.
struct FlightPath {
    float Seconds = 0.6f;
    engine::Curve Ease = engine::Ease::InSine;
    float Rise = 0;  // the picture rises first, by this many times its own height
    float RiseSeconds = 0.2f;
    float Delay = 0;  // time before the flight
    /// The picture's size at the end of the flight, as a share of the target's size.
    float Size = 1;
};

/// Carries a picture from one place to another, above all windows:
///   Flight& flight = Flight::Lift(*_star);        // a copy: hide the star, or let its window close
///   flight.To(day, {.Rise = 0.5f}, [this] { ShowDone(); });
/// Until `To` is called, the picture stays where it was lifted, whatever opens below. It is destroyed when it
/// has landed. Scene changes don't stop it.
class Flight final : public engine::Component {
public:
    static Flight& Lift(const engine::Node& picture);

    /// The picture follows the target if the target moves. If the target is destroyed, the picture flies to
    /// its last place.
    void To(const engine::Rect& place, const FlightPath& path = {}, Callback onLanded = {});
    /// Ends the flight at once, as if the picture had landed.
    void Land() { engine::Kill(_way, engine::Finish::Complete); }
    /// Keeps the device from turning the screen while the picture flies.
    void KeepScreen() { _orientation.emplace(); }

private:
    void Follow(float share);

    engine::Ref<const engine::Rect> _place;
    // The middle of the picture at both ends of its way.
    engine::Vec2 _start;  // in the parent's space, which may move
    engine::Vec2 _goal;   // in the world
    float _startScale = 1, _goalScale = 1;
    float _size = 1;
    engine::Tween _way;
    std::optional<core::KeptOrientation> _orientation;
};

}  // namespace ui
