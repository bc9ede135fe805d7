#pragma once

#include "events/core/api/EventsPublicApi.h"
#include "services/modes/BaseGameModeStrategy.h"

namespace events {

/// A live event's own levels: all that happens in them is told to the event, and from them the way leads back
/// to its screen.
class EventsCoreGameModeStrategy final : public services::BaseGameModeStrategy {
public:
    explicit EventsCoreGameModeStrategy(EventsController& events)
        : BaseGameModeStrategy(services::RateUsAnalytics::Placement::liveops), _events(events) {}

    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override;
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    void OnGameScreenBackClick(Game& game) override;

    void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) override;
    services::ResultLook GetResultLook() override;

protected:
    void OnLost(Game& game, Window& window) override;
    void RestartLevel(const std::shared_ptr<Game>& game) override;

private:
    /// The main screen, when the event has ended meanwhile.
    void OpenEventScreen(OpenPlacement placement);

    EventsController& _events;
    EventPlayRequest _level;  // the one in play
};

}  // namespace events
