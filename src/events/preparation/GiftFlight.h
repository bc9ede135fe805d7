#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/tween/Sequence.h"
#include "events/preparation/field/FieldLook.h"

#include <functional>

namespace events::preparation {

/// The gift of a finished step: it jumps from the strip to the field, grows, shakes and bursts.
class GiftFlight final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Puts the flying gift over this one, with the same look.
    void Take(const engine::Node& gift, const FieldLook& look);
    engine::Sequence Fly(const engine::Node& to, std::function<void()> burst);

private:
    engine::Ref<engine::Image> _box, _lid;
    engine::Ref<engine::CanvasGroup> _all;
};

}  // namespace events::preparation
