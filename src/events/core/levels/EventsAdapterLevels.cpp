#include "events/core/levels/EventsAdapterLevels.h"

#include "core/container/ProjectContext.h"
#include "core/serializer/Records.h"
#include "events/core/api/EventsController.h"
#include "events/core/levels/EventsCoreGameModeStrategy.h"
#include "events/core/ui/BeforeWin.h"
#include "events/core/ui/EventPopups.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/NextLevel.h"

#include <algorithm>
#include <utility>

namespace events {

using core::ProjectContext;

namespace {

/// Reads the level from the event's package. Events of the mode `Universal` may have no level there. They use
/// levels to which the player comes later in the game, and leave the player's place there as it is.
std::shared_ptr<gameplay::LevelData> ReadLevel(const LiveEvent& event, const EventPlayRequest& request) {
    const auto* levels = event.Packages().Levels();
    const auto bytes = levels ? levels->Read(request.LevelId) : std::nullopt;
    if (bytes) {
        auto level = core::ReadRecord<gameplay::LevelData>(*bytes);
        if (!level || gameplay::ReleaseRules(*level).IsEmpty()) return nullptr;
        return std::make_shared<gameplay::LevelData>(std::move(*level));
    }
    if (request.LevelMode != EventLevelMode::Universal) return nullptr;
    auto level = ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>()->LoadNextLevel(request.LevelNum);
    return level ? std::make_shared<gameplay::LevelData>(std::move(*level)) : nullptr;
}

}  // namespace

// ---- The event's own levels

void EventsAdapterLevels::RequestLevelStart(LiveEvent& event, EventPlayRequest request) {
    if (event.Stage() == Stage::Gone) return;
    if (request.LevelMode == EventLevelMode::Any || request.LevelMode == EventLevelMode::ScorePoints) {
        (void)services::StartNextLevel(false);
        return;
    }
    const auto level = ReadLevel(event, request);
    if (!level) {
        event.Packages().ReDownload(EventPackageType::Levels, "no level " + request.LevelId);
        EventPopups(EventFace::Of(event)).ShowAlert(EventsAlertPopupType::SomethingWrong);
        return;
    }
    request.EventType = event.Info().Id;
    request.EventId = event.Id();
    request.EventAnalyticsId = event.Meta().AnalyticsId;
    request.Segment = event.Segment();
    (void)services::Modes().RequestGameStart(
        std::make_shared<EventsCoreGameData>(event.Info().Mode, request, level), false);
}

std::any EventsAdapterLevels::DataFor(std::uint32_t kind, const gameplay::IGameData& game) {
    const auto own = game.EventData.find(kind);
    return own == game.EventData.end() ? std::any() : own->second;
}

// ---- Levels of the whole game, which some events count

/// Calls `tell` for each event that counts levels of this game mode. The settings of the event's kind list
/// these modes.
void EventsAdapterLevels::TellAll(const gameplay::IGameData& game,
    ModeList EventKindSettings::*modes,
    const std::function<void(EventProgress&, const AnyLevel&)>& tell) const {
    AnyLevel level = LevelOf(game);
    for (const auto& event : _events.Events()) {
        if (!event || !event->IsCounting() || _events.IsHidden(event->Info())) continue;
        const auto& counted = event->Settings().*modes;
        if (!counted || std::ranges::find(*counted, game.GameMode()) != counted->end()) {
            level.Data = DataFor(event->Info().Id, game);
            tell(event->Progress(), level);
        }
    }
}

void EventsAdapterLevels::Tell(const gameplay::IGameData& game, LevelMoment moment) const {
    TellAll(game, &EventKindSettings::AnyLevelModes, [&](EventProgress& progress, const AnyLevel& level) {
        progress.OnAnyLevel(moment, level);
    });
}

AnyLevel EventsAdapterLevels::LevelOf(const gameplay::IGameData& game) const {
    return {.Id = game.LevelId(),
        .Mode = game.GameMode(),
        .Difficulty = static_cast<std::int32_t>(game.Difficulty()),
        .TimeSec = static_cast<std::uint32_t>(game.LevelTime),
        .Score = _score,
        .IsSolved = game.LevelProgress() >= 1,
        .Boosters = game.Boosters};
}

void EventsAdapterLevels::OnLevelStarted(const gameplay::IGameData& game) {
    _score = 0;
    Tell(game, LevelMoment::Started);
}

void EventsAdapterLevels::OnArrowsFreed(const gameplay::IGameData& game, int count) {
    const auto points = static_cast<std::uint32_t>(count);
    _score += points;
    TellAll(game, &EventKindSettings::PointsModes, [&](EventProgress& progress, const AnyLevel& level) {
        progress.OnPoints(level, points);
    });
}

void EventsAdapterLevels::OnLevelWon(const gameplay::IGameData& game) {
    Tell(game, LevelMoment::Won);
}

void EventsAdapterLevels::OnLevelLost(const gameplay::IGameData& game) {
    Tell(game, LevelMoment::Lost);
}

// ---- After a won level

/// Only one animation plays: that of the event whose level it was, or else the first one of any event.
bool EventsAdapterLevels::PlayBeforeWin(const gameplay::IGameData& game, const std::function<void()>& done) {
    if (const auto* own = dynamic_cast<const EventsCoreGameData*>(&game)) {
        const auto* event = _events.Find(own->Request.EventType, own->Request.EventId);
        if (event && BeforeWin::Play(EventFace::Of(*event), done)) return true;
    }
    return std::ranges::any_of(_events.Events(), [&](const auto& event) {
        return event && !_events.IsHidden(event->Info()) && event->Progress().PlayBeforeWin(done);
    });
}

}  // namespace events
