#pragma once

#include "engine/base/Date.h"
#include "events/core/life/EventType.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <optional>
#include <string>
#include <vector>

namespace events {

class LiveEvent;

/// An event as those see it who only show it. A live one has its own; galleries and tests make theirs up.
struct EventFace {
    const EventTypeInfo* Kind = nullptr;
    const EventContent* Content = nullptr;
    AnalyticsEventMeta Meta = {};
    std::vector<MasterConfigEventAward> Awards = {};  // what its balance names, and what the catalog has
    std::optional<engine::Date> End = {};             // as a core::Deadline takes it
    bool IsComplete = false;
    EventLevelMode Counts = EventLevelMode::Self;

    static EventFace Of(const LiveEvent& event);

    template <class T>
    std::shared_ptr<const T> Get(std::string_view part) const {
        return Content->Get<T>(part);
    }
    /// Of its texts: "title".
    std::string Key(std::string_view name) const { return std::string(Kind->TextPrefix).append(name); }
};

}  // namespace events
