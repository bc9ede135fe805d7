#include "events/core/levels/EventsAdapterLevels.h"

#include "core/container/ProjectContext.h"
#include "core/serializer/Records.h"
#include "engine/run/Routine.h"
#include "events/core/api/EventsController.h"
#include "events/core/levels/EventsCoreGameModeStrategy.h"
#include "events/core/ui/EventPopups.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/NextLevel.h"
#include "services/popups/ActionSheet.h"
#include "services/scenes/SceneHelper.h"
#include "ui/windows/IWindowsManager.h"

#include <utility>

namespace events {

using core::ProjectContext;

EventsAdapterLevels::EventsAdapterLevels(
    EventsController& events, gameplay::GameProfileManager& profile, std::set<gameplay::GameMode> accounted)
    : _events(events), _profile(profile), _accounted(std::move(accounted)) {
    profile.LevelsCompletedCountChanged.Add(*this, [this](std::uint32_t) {
        const std::uint32_t count = CompletedLevelsCount();
        if (std::exchange(_count, count) != count) CompletedLevelsCountChanged.Raise(count);
    });
}

std::uint32_t EventsAdapterLevels::CompletedLevelsCount() const {
    std::uint32_t count = 0;
    for (const auto mode : _accounted) count += _profile.GetLevelsCompleted(mode);
    return count;
}

// ---- Levels that an event wants played

std::shared_ptr<gameplay::LevelData> EventsAdapterLevels::ReadLevel(const EventPlayRequest& request) const {
    const auto bytes = _events.PublicApi().Levels.GetBytesFromLevelPack(request, request.LevelId);
    if (bytes) {
        auto level = core::ReadRecord<gameplay::LevelData>(*bytes);
        if (!level || gameplay::ReleaseRules(*level).IsEmpty()) return nullptr;
        return std::make_shared<gameplay::LevelData>(std::move(*level));
    }
    if (request.LevelMode != EventLevelMode::Universal) return nullptr;
    auto level = ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>()->LoadNextLevel();
    return level ? std::make_shared<gameplay::LevelData>(std::move(*level)) : nullptr;
}

void EventsAdapterLevels::RequestLevelStart(const EventPlayRequest& request) {
    if (request.LevelMode == EventLevelMode::Any || request.LevelMode == EventLevelMode::ScorePoints) {
        (void)services::StartNextLevel(false);
        return;
    }
    auto* event = _events.Find(request.EventType, request.EventId);
    if (!event) return;
    const auto level = ReadLevel(request);
    if (!level) {
        event->Packages().ReDownload(EventPackageType::Levels, "no level " + request.LevelId);
        EventPopups(EventFace::Of(*event)).ShowAlert(EventsAlertPopupType::SomethingWrong);
        return;
    }
    Offer(std::make_shared<EventsCoreGameData>(event->Info().Mode, request, level));
}

/// A level that was begun goes on, unless the event wants the player to be asked.
void EventsAdapterLevels::Offer(const std::shared_ptr<EventsCoreGameData>& game) const {
    const auto start = [game](bool isAnew) { (void)services::Modes().RequestGameStart(game, isAnew); };
    const auto look = _events.PublicApi().Ui.GetActionSheetData(game->Request);
    const auto& save = ProjectContext::GetInstance<gameplay::GameSaveRegistry>()->GetManager(
        game->GameMode(), game->SaveName());
    if (!look || !save.HasSavedGame()) return start(false);
    auto* button = game->Request.PlayButton.Get();
    ProjectContext::GetInstance<ui::IWindowsManager>()->Open<services::ActionSheetWindowController>(
        {.Anchor = button ? &button->GetNode() : nullptr,
            .Continue = [start] { start(false); },
            .Restart = [start] { start(true); },
            .Feature = look},
        {.IsPopup = true});
}

/// The one on the screen is played to its end first, since the board lives on its save.
void EventsAdapterLevels::ForgetLevels(const EventType& kind, std::uint32_t event) {
    using services::SceneHelper;
    const auto forget = [mode = kind.Info().Mode, event] {
        ProjectContext::GetInstance<gameplay::GameSaveRegistry>()->ClearAll(mode, std::to_string(event));
    };
    const auto isPlaying = [] { return SceneHelper::CurrentScene() == services::ProjectScenes::Game; };
    if (!isPlaying()) return forget();
    engine::Run(*this, [=]() -> engine::Routine {
        co_await engine::Until([=] { return !isPlaying(); });
        forget();
    });
}

// ---- All levels

AnyLevel EventsAdapterLevels::LevelOf(const gameplay::IGameData& game) const {
    return {.Id = game.LevelId(),
        .Mode = static_cast<std::int32_t>(game.GameMode()),
        .Difficulty = static_cast<std::int32_t>(game.Difficulty()),
        .TimeSec = static_cast<std::uint32_t>(game.LevelTime),
        .Score = _score,
        .IsSolved = game.LevelProgress() >= 1};
}

void EventsAdapterLevels::OnLevelStarted(const gameplay::IGameData& game) {
    _score = 0;
    _events.PublicApi().Levels.AnyLevel(LevelMoment::Started, LevelOf(game));
}

void EventsAdapterLevels::OnArrowsFreed(const gameplay::IGameData& game, int count) {
    const auto points = static_cast<std::uint32_t>(count);
    _score += points;
    _events.PublicApi().Levels.LevelScorePointsAchieved(LevelOf(game), points);
}

void EventsAdapterLevels::OnLevelWon(const gameplay::IGameData& game) {
    _events.PublicApi().Levels.AnyLevel(LevelMoment::Won, LevelOf(game));
}

void EventsAdapterLevels::OnLevelLost(const gameplay::IGameData& game) {
    _events.PublicApi().Levels.AnyLevel(LevelMoment::Lost, LevelOf(game));
}

}  // namespace events
