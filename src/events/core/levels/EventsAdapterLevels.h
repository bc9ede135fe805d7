#pragma once

#include "events/core/api/EventPlayRequest.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/life/EventProgress.h"
#include "gameplay/modes/GameMode.h"
#include "services/modes/LevelListeners.h"

#include <any>
#include <functional>
#include <optional>
#include <vector>

namespace events {

class EventsController;
class LiveEvent;

/// Connects events with the game's levels: starts an event's own levels, and passes all played levels to the
/// events that count them. An event's animation plays before the win screen.
class EventsAdapterLevels final : public services::ILevelListener {
public:
    explicit EventsAdapterLevels(const EventsController& events) : _events(events) {}

    /// Starts a level of the event, or shows the player why it can't be played. Fills in the event's ids in
    /// `request`.
    static void RequestLevelStart(LiveEvent& event, EventPlayRequest request);
    /// The further data that this level has for a kind of events.
    static std::any DataFor(std::uint32_t kind, const gameplay::IGameData& game);

    void OnLevelStarted(const gameplay::IGameData& game) override;
    void OnArrowsFreed(const gameplay::IGameData& game, int count) override;
    void OnLevelWon(const gameplay::IGameData& game) override;
    void OnLevelLost(const gameplay::IGameData& game) override;
    bool PlayBeforeWin(const gameplay::IGameData& game, const std::function<void()>& done) override;

private:
    using ModeList = std::optional<std::vector<gameplay::GameMode>>;
    void TellAll(const gameplay::IGameData& game,
        ModeList EventKindSettings::*modes,
        const std::function<void(EventProgress&, const AnyLevel&)>& tell) const;
    void Tell(const gameplay::IGameData& game, LevelMoment moment) const;
    AnyLevel LevelOf(const gameplay::IGameData& game) const;

    const EventsController& _events;
    std::uint32_t _score = 0;  // points in the level that is being played
};

}  // namespace events
