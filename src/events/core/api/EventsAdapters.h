#pragma once

#include "engine/base/Event.h"
#include "events/core/api/EventPlayRequest.h"

#include <cstdint>

namespace events {

class EventType;

/// What only the game above knows of levels.
class IEventsAdapterLevels {
public:
    virtual ~IEventsAdapterLevels() = default;

    /// Won levels of all modes that count for events.
    virtual std::uint32_t CompletedLevelsCount() const = 0;
    engine::Event<std::uint32_t> CompletedLevelsCountChanged;

    /// Starts it, or tells the player why not.
    virtual void RequestLevelStart(const EventPlayRequest& request) = 0;
    /// That event is over: what was begun in its levels is of no use any more.
    virtual void ForgetLevels(const EventType& kind, std::uint32_t event) = 0;
};

}  // namespace events
