#include "events/core/levels/EventsCoreGameModeStrategy.h"

#include "core/container/ProjectContext.h"
#include "events/core/api/EventsController.h"
#include "events/core/ui/BeforeWin.h"
#include "services/Constants.h"
#include "services/analytics/ScreenActions.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameScreens.h"
#include "services/sound/GameMusic.h"

#include <utility>

namespace events {

namespace {

EventPlayRequest& RequestOf(gameplay::IGameData& game) {
    return dynamic_cast<EventsCoreGameData&>(game).Request;
}

std::uint32_t SecondsIn(const gameplay::IGameData& game) {
    return static_cast<std::uint32_t>(game.LevelTime);
}

}  // namespace

// ---- The level in play

void EventsCoreGameModeStrategy::OnLevelStarted(std::shared_ptr<Game> game, Window& window) {
    _level = RequestOf(*game);
    _events.PublicApi().Levels.EventLevelStarted(_level);
    if (const auto* event = _events.Find(_level.EventType, _level.EventId)) {
        core::ProjectContext::GetInstance<services::GameMusic>()->PlayInstead(event->Info().Music);
    }
    BaseGameModeStrategy::OnLevelStarted(std::move(game), window);
}

void EventsCoreGameModeStrategy::OnProgressChanged(Game& game, float progress) {
    BaseGameModeStrategy::OnProgressChanged(game, progress);
    _events.PublicApi().Levels.EventsLevelProgressChanged(RequestOf(game), progress);
}

void EventsCoreGameModeStrategy::OnLevelCompleted(Game& game, Window& window) {
    _events.PublicApi().Levels.EventLevelCompleted(RequestOf(game), SecondsIn(game));
    BaseGameModeStrategy::OnLevelCompleted(game, window);
}

void EventsCoreGameModeStrategy::OnLost(Game& game, Window&) {
    _events.PublicApi().Levels.EventLevelLose(RequestOf(game), SecondsIn(game));
}

/// With its content as the event has it, not with what was left of it on the board.
void EventsCoreGameModeStrategy::RestartLevel(const std::shared_ptr<Game>& game) {
    const auto fresh =
        std::make_shared<EventsCoreGameData>(game->GameMode(), RequestOf(*game), game->LevelData());
    fresh->Request.Progress = 0;
    (void)services::Modes().RequestGameStart(fresh, true);
}

// ---- The ways on

void EventsCoreGameModeStrategy::OnGameScreenBackClick(Game&) {
    OpenEventScreen(OpenPlacement::g_event_gamescreen);
}

void EventsCoreGameModeStrategy::OpenEventScreen(OpenPlacement placement) {
    if (!_events.PublicApi().Ui.OpenEventScreen(_level, placement)) services::Screens().OpenMenu();
}

void EventsCoreGameModeStrategy::OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) {
    const std::function<void()> open = engine::Guard(*this,
        [this, game, picture = std::move(picture)] { BaseGameModeStrategy::OpenWinScreen(game, picture); });
    const auto* event = _events.Find(_level.EventType, _level.EventId);
    if (!event || !BeforeWin::Play(EventFace::Of(*event), open)) open();
}

services::ResultLook EventsCoreGameModeStrategy::GetResultLook() {
    const auto goOn = [this] {
        services::ScreenAction::Send(services::Constants::ScreenId::WinScreen, "continue");
        OpenEventScreen(OpenPlacement::g_event_winscreen);
    };
    services::ResultLook look{.Feature = _events.PublicApi().Ui.GetWinScreenData(_level),
        .Buttons = {{services::WinScreenButtonType::Continue, goOn}}};
    if (look.Feature) look.RaysKey = "quellkit_winscreen_rays_liveops";
    return look;
}

}  // namespace events
