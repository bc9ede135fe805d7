#pragma once

#include "engine/scene/Component.h"

#include <cstdint>

namespace events::postcard {

/// An animation on a full card, while the card is in view. It is on the root of the template that
/// `screen.xml` names as the card's `done`. This game has CardAnimation; other builds may add their own, and
/// allow packages to use it.
class StageAnimation : public engine::Component {
public:
    /// Called before the first start. `stage` is the card's number, from 0.
    virtual void Initialize(std::uint32_t /*eventId*/, std::uint32_t /*stage*/) {}
    virtual void SetIsRunning(bool isRunning) = 0;
};

}  // namespace events::postcard
