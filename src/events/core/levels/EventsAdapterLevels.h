#pragma once

#include "events/core/api/EventsAdapters.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/life/EventProgress.h"
#include "gameplay/modes/GameMode.h"
#include "services/modes/LevelListeners.h"

#include <functional>
#include <optional>
#include <set>
#include <vector>

namespace gameplay {
class GameProfileManager;
}

namespace events {

class EventsController;

/// Between the game's levels and the events: starts those that an event wants played, and tells events of all
/// that are played.
class EventsAdapterLevels final : public IEventsAdapterLevels,
                                  public services::ILevelListener,
                                  public engine::Tracked {
public:
    /// Won levels of those modes open events.
    EventsAdapterLevels(EventsController& events,
        gameplay::GameProfileManager& profile,
        std::set<gameplay::GameMode> accounted);

    std::uint32_t CompletedLevelsCount() const override;
    void RequestLevelStart(const EventPlayRequest& request) override;
    void ForgetLevels(const EventType& kind, std::uint32_t event) override;

    void OnLevelStarted(const gameplay::IGameData& game) override;
    void OnArrowsFreed(const gameplay::IGameData& game, int count) override;
    void OnLevelWon(const gameplay::IGameData& game) override;
    void OnLevelLost(const gameplay::IGameData& game) override;

private:
    using ModeList = std::optional<std::vector<gameplay::GameMode>>;
    void TellAll(const gameplay::IGameData& game,
        ModeList EventKindSettings::*modes,
        const std::function<void(EventProgress&)>& tell) const;
    void Tell(const gameplay::IGameData& game, LevelMoment moment) const;
    AnyLevel LevelOf(const gameplay::IGameData& game) const;

    EventsController& _events;
    const gameplay::GameProfileManager& _profile;
    const std::set<gameplay::GameMode> _accounted;
    std::uint32_t _count = 0;  // of won levels, as last told
    std::uint32_t _score = 0;  // points of the level in play
};

}  // namespace events
