#pragma once

#include "engine/base/Date.h"
#include "events/core/life/EventType.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <optional>
#include <string>
#include <vector>

namespace events {

class LiveEvent;

/// What banners, cards and popups need of an event. Galleries and tests make one without a live event.
struct EventFace {
    const EventTypeInfo* Kind = nullptr;
    const EventContent* Content = nullptr;
    AnalyticsEventMeta Meta = {};
    // The event's awards: their numbers in its balance, with their ids in the catalog.
    std::vector<MasterConfigEventAward> Awards = {};
    std::optional<engine::Date> End = {};  // on the player's clock, for a core::Deadline
    bool IsComplete = false;
    EventLevelMode Counts = EventLevelMode::Self;
    std::optional<int> SortingOrder = {};            // of its popups, see EventsSettings
    std::uint32_t BannerSystemId = 0, SystemId = 0;  // begin the ids of its banner and its card

    static EventFace Of(const LiveEvent& event);

    template <class T>
    std::shared_ptr<const T> Get(std::string_view part) const {
        return Content->Get<T>(part);
    }
    /// The full key of an event's text, from its short name, such as "title".
    std::string Key(std::string_view name) const { return std::string(Kind->TextPrefix).append(name); }
};

}  // namespace events
