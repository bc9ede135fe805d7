#pragma once

#include "events/core/life/EventsReward.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace events {

struct EventsHost;
class LiveEvent;

/// What an event gives. Its balance has values of its own for awards and avatars; the offer tells which of
/// the catalog they are.
class EventGifts final {
public:
    EventGifts(const LiveEvent& event, EventsHost& host) : _event(event), _host(host) {}

    /// Awards are seen on their shelf without a network, too.
    void FetchPictures() const;
    /// The catalog's id; 0: it is not offered.
    std::uint32_t AwardOf(std::uint32_t value) const;
    std::uint32_t AvatarOf(std::uint32_t value) const;
    /// Gives them within the present `core::Deed`, and reports it.
    void Claim(std::optional<std::uint32_t> award,
        const std::vector<EventsReward>& rewards,
        std::optional<std::uint32_t> avatar = {}) const;

private:
    const LiveEvent& _event;
    EventsHost& _host;
};

}  // namespace events
