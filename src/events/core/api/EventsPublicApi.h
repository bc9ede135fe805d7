#pragma once

#include "core/runtime/FeatureScope.h"
#include "events/core/api/EventPlayRequest.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/life/EventProgress.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace events {

class EventsController;
class LiveEvent;

/// What happens in levels, told to the events that count it. An event that has ended hears nothing any more;
/// one that is hidden still hears of its own levels.
class EventsPublicApiLevels {
public:
    explicit EventsPublicApiLevels(const EventsController& events) : _events(events) {}

    /// A level that an event asked for. `request.Progress` has how far the player came.
    void EventLevelStarted(const EventPlayRequest& request) const;
    void EventsLevelProgressChanged(EventPlayRequest& request, float progress) const;
    void EventLevelCompleted(const EventPlayRequest& request, std::uint32_t timeSec) const;
    void EventLevelLose(const EventPlayRequest& request, std::uint32_t timeSec) const;
    /// Levels of that kind that were begun begin anew.
    void ClearEventsLevelsProgress(std::uint32_t eventType) const;

    /// Any level of the game, those of events among them.
    void AnyLevel(LevelMoment moment, const events::AnyLevel& level) const;
    void LevelScorePointsAchieved(const events::AnyLevel& level, std::uint32_t points) const;

    /// Its content, as its event's package has it. None: it can't be had.
    std::optional<std::string> GetBytesFromLevelPack(
        const EventPlayRequest& request, std::string_view name) const;

private:
    void Tell(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) const;
    void TellAll(const events::AnyLevel& level,
        std::optional<std::vector<gameplay::GameMode>> EventKindSettings::*modes,
        const std::function<void(EventProgress&)>& tell) const;

    const EventsController& _events;
};

/// The colors and words of an event, by the keys that the game's own screens ask for.
using EventWinScreenData = std::shared_ptr<const core::FeatureContent>;
using EventActionSheetData = std::shared_ptr<const core::FeatureContent>;

/// What the game's own screens show of an event.
class EventsPublicApiUi {
public:
    explicit EventsPublicApiUi(const EventsController& events) : _events(events) {}

    /// None: the event has ended, or has no colors for it. The game's own serve then.
    EventWinScreenData GetWinScreenData(const EventPlayRequest& request) const;
    /// For the sheet that offers to go on with a level.
    EventActionSheetData GetActionSheetData(const EventPlayRequest& request) const;
    bool OpenEventScreen(
        const EventPlayRequest& request, OpenPlacement placement, bool isBackToWinScreen = false) const;

private:
    const EventsController& _events;
};

/// What the game tells events of their levels, and asks them about those.
struct EventsPublicApi {
    explicit EventsPublicApi(EventsController& events) : Levels(events), Ui(events) {}

    EventsPublicApiLevels Levels;
    EventsPublicApiUi Ui;
};

}  // namespace events
