#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/tween/Sequence.h"
#include "events/preparation/field/FieldLook.h"

#include <functional>
#include <vector>

namespace events::preparation {

/// The animation of the gift for a finished step. The gift hops out of the strip of steps onto the event's
/// picture, grows, shakes and bursts. `assets/events/preparation/gift.xml` has its motion.
class GiftFlight final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Puts the flying gift over the gift in the strip, with the same look.
    void Take(const engine::Node& gift, const FieldLook& look);
    engine::Sequence Fly(const engine::Node& to, std::function<void()> burst);

private:
    engine::Ref<engine::Image> _box, _lid;
    engine::Ref<engine::CanvasGroup> _all;

    // Times are frames since the start of the flight.
    struct Turn {
        void Fields(engine::Visitor& visit);
        float At = 0, Lasts = 0, Degrees = 0;
    };
    struct Size {
        void Fields(engine::Visitor& visit);
        float At = 0, Lasts = 0;
        engine::Vec2 Scale{1, 1};
    };
    struct Hop {
        void Fields(engine::Visitor& visit);
        float At = 0, Lasts = 0, Heights = 0;  // how far the gift rises, in heights of its box
    };
    std::vector<Turn> _turns;
    std::vector<Size> _sizes;
    std::vector<Hop> _hops;
    float _framesPerSecond = 60, _travelsAt = 0, _travelLasts = 0, _burstsAt = 0, _fadeLasts = 0;
};

}  // namespace events::preparation
