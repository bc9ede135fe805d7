#include "events/core/levels/EventsCoreGameModeStrategy.h"

#include "core/container/ProjectContext.h"
#include "events/core/api/EventsController.h"
#include "events/core/levels/EventsAdapterLevels.h"
#include "events/core/levels/LevelLooks.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameScreens.h"
#include "services/sound/GameMusic.h"

#include <utility>

namespace events {

namespace {

EventPlayRequest& RequestOf(gameplay::IGameData& game) {
    return dynamic_cast<EventsCoreGameData&>(game).Request;
}

}  // namespace

bool IsSaved(const LiveEvent& event, EventPlayRequest level) {
    level.EventId = event.Id();
    const EventsCoreGameData game(event.Info().Mode, std::move(level), nullptr);
    auto& saves = *core::ProjectContext::GetInstance<gameplay::GameSaveRegistry>();
    return saves.GetManager(game.GameMode(), game.SaveName()).HasSavedGame();
}

/// The event of this level, or none if it has ended meanwhile.
LiveEvent* EventsCoreGameModeStrategy::Event() const {
    return _events.Find(_level.EventType, _level.EventId);
}

// ---- During a level

void EventsCoreGameModeStrategy::Tell(Game& game, LevelMoment moment) const {
    EventPlayRequest& level = RequestOf(game);
    level.Boosters = game.Boosters;
    level.Data = EventsAdapterLevels::DataFor(level.EventType, game);
    if (auto* event = _events.Find(level.EventType, level.EventId)) {
        event->OnLevel(moment, level, static_cast<std::uint32_t>(game.LevelTime));
    }
}

void EventsCoreGameModeStrategy::OnLevelStarted(std::shared_ptr<Game> game, Window& window) {
    _level = RequestOf(*game);
    Tell(*game, LevelMoment::Started);
    if (const auto* event = Event()) {
        core::ProjectContext::GetInstance<services::GameMusic>()->PlayInstead(event->Info().Music);
    }
    BaseGameModeStrategy::OnLevelStarted(std::move(game), window);
}

void EventsCoreGameModeStrategy::OnProgressChanged(Game& game, float progress) {
    BaseGameModeStrategy::OnProgressChanged(game, progress);
    Tell(game, LevelMoment::Moved);
}

void EventsCoreGameModeStrategy::OnLevelCompleted(Game& game, Window& window) {
    Tell(game, LevelMoment::Won);
    BaseGameModeStrategy::OnLevelCompleted(game, window);
}

void EventsCoreGameModeStrategy::OnLost(Game& game, Window&) {
    Tell(game, LevelMoment::Lost);
}

/// Starts the level again with all its arrows, not with those that were left on the board.
void EventsCoreGameModeStrategy::RestartLevel(const std::shared_ptr<Game>& game) {
    const auto fresh =
        std::make_shared<EventsCoreGameData>(game->GameMode(), RequestOf(*game), game->LevelData());
    fresh->Request.Progress = 0;
    LeaveFor(services::Modes().RequestGameStart(fresh, true));
}

// ---- After a level

void EventsCoreGameModeStrategy::OnGameScreenBackClick(Game&) {
    OpenEventScreen("g_event_gamescreen");
}

void EventsCoreGameModeStrategy::OpenEventScreen(const std::string& placement) {
    auto* event = Event();
    auto* screens = _events.Screens();
    if (!event || !screens || !screens->OpenScreen(*event, {.Placement = placement}))
        services::Screens().OpenHome();
}

services::ResultLook EventsCoreGameModeStrategy::GetResultLook() {
    const auto* event = Event();
    services::ResultLook look{.Feature = event ? WinScreenLook(*event) : nullptr,
        .Buttons = {
            {services::WinScreenButtonType::Continue, [this] { OpenEventScreen("g_event_winscreen"); }}}};
    if (look.Feature) look.RaysKey = "quellkit_winscreen_rays_liveops"_color;
    return look;
}

}  // namespace events
