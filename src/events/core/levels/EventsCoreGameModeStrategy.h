#pragma once

#include "events/core/api/EventPlayRequest.h"
#include "events/core/life/EventProgress.h"
#include "services/modes/BaseGameModeStrategy.h"

namespace events {

class EventsController;
class LiveEvent;

/// A level of a live event.
class EventsCoreGameData final : public gameplay::IGameData {
public:
    EventsCoreGameData(
        gameplay::GameMode mode, EventPlayRequest request, std::shared_ptr<gameplay::LevelData> level)
        : Request(std::move(request)), _mode(mode), _level(std::move(level)) {}

    std::string LevelId() const override { return Request.LevelId; }
    /// The saves of an event's levels are in a folder with the event's id, so they can be deleted with the
    /// event.
    std::string SaveName() const override { return std::to_string(Request.EventId) + "/" + Request.LevelId; }
    /// The difficulty in the event's balance, which may differ from that in the level itself.
    gameplay::LevelDifficulty Difficulty() const override {
        return gameplay::LevelDifficulty(Request.Difficulty);
    }
    gameplay::GameMode GameMode() const override { return _mode; }
    std::shared_ptr<gameplay::LevelData> LevelData() const override { return _level; }
    float LevelProgress() const override { return Request.Progress; }
    void SetLevelProgress(float progress) override { Request.Progress = progress; }

    EventPlayRequest Request;

private:
    gameplay::GameMode _mode;
    std::shared_ptr<gameplay::LevelData> _level;
};

/// Whether the event's level is saved, so that it goes on where the player left it.
bool IsSaved(const LiveEvent& event, EventPlayRequest level);

/// The game mode of a live event's own levels. It tells the event what happens in the level, and leads back
/// to the event's screen.
class EventsCoreGameModeStrategy final : public services::BaseGameModeStrategy {
public:
    explicit EventsCoreGameModeStrategy(EventsController& events)
        : BaseGameModeStrategy(services::RateUsAnalytics::Placement::liveops), _events(events) {}

    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override;
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    void OnGameScreenBackClick(Game& game) override;

    services::ResultLook GetResultLook() override;

protected:
    void OnLost(Game& game, Window& window) override;
    void RestartLevel(const std::shared_ptr<Game>& game) override;

private:
    LiveEvent* Event() const;
    void Tell(Game& game, LevelMoment moment) const;
    /// Opens the event's screen, or the main screen if the event has ended meanwhile.
    void OpenEventScreen(const std::string& placement);

    EventsController& _events;
    EventPlayRequest _level;  // the level that is being played
};

}  // namespace events
