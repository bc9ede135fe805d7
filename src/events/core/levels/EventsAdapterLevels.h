#pragma once

#include "events/core/api/EventsAdapters.h"
#include "events/core/life/EventProgress.h"
#include "gameplay/modes/GameMode.h"
#include "services/modes/LevelListeners.h"

#include <memory>
#include <set>

namespace gameplay {
class GameProfileManager;
}

namespace events {

class EventsController;
class EventsCoreGameData;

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
    /// What the event's package has under the level's name. A universal event may leave it to the game.
    std::shared_ptr<gameplay::LevelData> ReadLevel(const EventPlayRequest& request) const;
    void Offer(const std::shared_ptr<EventsCoreGameData>& game) const;
    AnyLevel LevelOf(const gameplay::IGameData& game) const;

    EventsController& _events;
    const gameplay::GameProfileManager& _profile;
    const std::set<gameplay::GameMode> _accounted;
    std::uint32_t _count = 0;  // of won levels, as last told
    std::uint32_t _score = 0;  // points of the level in play
};

}  // namespace events
