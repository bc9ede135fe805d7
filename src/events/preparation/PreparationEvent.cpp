#include "events/preparation/PreparationEvent.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/ScreenUtils.h"
#include "events/core/api/EventsController.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/ui/EventVisit.h"
#include "events/core/ui/WidgetIds.h"
#include "events/preparation/PreparationProgress.h"
#include "events/preparation/PreparationScreen.h"
#include "events/preparation/points/ProgressCard.h"

namespace events::preparation {

std::unique_ptr<EventStore> PreparationEvent::OpenStore(core::LocalStorage& storage) {
    _files = std::make_shared<PreparationFiles>(storage);
    return std::make_unique<PreparationStore>(_files);
}

std::unique_ptr<EventProgress> PreparationEvent::MakeProgress(LiveEvent& event, core::LocalStorage& storage) {
    return std::make_unique<PreparationProgress>(event, storage, _files);
}

bool PreparationEvent::OpenScreen(LiveEvent& event, const ScreenRequest& request) {
    const auto look = event.Content().Get<FieldLook>("screen");
    if (!look) return false;
    if (const std::string fault = look->Faults(core::ScreenUtils::IsTablet()); !fault.empty()) {
        event.Packages().ReDownload(EventPackageType::Resources, fault);
        return false;
    }
    auto& progress = static_cast<PreparationProgress&>(event.Progress());
    if (const std::string fault = progress.FaultsWith(*look); !fault.empty()) {
        event.Packages().ReDownload(EventPackageType::Levels, fault);
        return false;
    }
    const EventPosition position = progress.Position();
    const bool countsLevels = progress.LevelMode() == EventLevelMode::Self;
    const EventVisit visit(event, request);
    const auto with = [visit](auto use) {
        if (LiveEvent* shown = visit.Event()) use(static_cast<PreparationProgress&>(shown->Progress()));
    };
    const bool isOpen = visit.Open<PreparationScreen>({.Event = visit.Screen(),
        .Look = look,
        .State = progress.State(),
        .Level = countsLevels ? static_cast<int>(position.LevelsWon) + 1 : 0,
        .Levels = countsLevels ? static_cast<int>(position.Levels) : 0,
        .IsCompleted = position.IsComplete,
        .PointsAtPlay = progress.PointsAtPlay(),
        .Play =
            [visit, with](engine::Rect& from) {
                with([&](PreparationProgress& played) {
                    played.PlayPressed();
                    visit.Play(played.NextLevel(), from);
                });
            },
        .Main =
            [visit] {
                if (const LiveEvent* left = visit.Event()) {
                    left->Meta().Send("lo_screen_action", {PreparationInfo().ScreenId, "main"});
                }
                core::ProjectContext::GetInstance<EventsController>()->Ui().OpenStartScreen();
            },
        .StepShown =
            [with](
                std::int32_t last) { with([last](PreparationProgress& shown) { shown.StepShown(last); }); },
        .ShowWon = [visit] { visit.ShowWon(); }});
    if (isOpen) visit.Begin();
    return isOpen;
}

/// Until the player knows how it ended. Who has run out of time hears that in the menu.
bool PreparationEvent::MayShowCard(const LiveEvent& event) const {
    const auto& progress = static_cast<const PreparationProgress&>(event.Progress());
    if (event.Has(EventFlag::FinishPopupShown) || progress.IsWinShownOnCard()) return false;
    return event.State() == GeneralState::Active || progress.Position().IsComplete;
}

std::optional<banners::WidgetData> PreparationEvent::MakeProgressCard(
    LiveEvent& event, std::function<void()> open) {
    const auto& progress = static_cast<const PreparationProgress&>(event.Progress());
    const auto look = event.Content().Get<FieldLook>("screen");
    if (!look) return std::nullopt;
    const CardNumbers numbers = progress.OnCard();
    const std::size_t gifts = progress.State().NewSteps().size();
    auto card = ProgressCard::Of({.Look = look,
                                     .Numbers = numbers,
                                     .Steps = static_cast<int>(progress.Position().Stages),
                                     .CountsPoints = progress.LevelMode() == EventLevelMode::ScorePoints,
                                     .IsMoving = progress.IsNewOnCard(),
                                     .HasGifts = gifts > (numbers.IsStepPassed ? 1u : 0u)},
        {.Id = WidgetIdOf(EventFace::Of(event)),
            .Feature = event.Content().Feature(),
            .End = event.End(),
            .Button = banners::CardButton{"um_holiday_widget_button_text", std::move(open)}});
    card.FillContent = [fill = std::move(card.FillContent), shown = engine::Ref<LiveEvent>(event)](
                           engine::Node& content) {
        fill(content);
        if (shown) static_cast<PreparationProgress&>(shown->Progress()).ShownOnCard();
    };
    return card;
}

CardReport PreparationEvent::ReportOnCard(const LiveEvent& event) const {
    const EventPosition now = event.Progress().Position();
    if (now.IsComplete) return {"completed", now.LevelsWon};
    return {event.State() == GeneralState::Active ? "active" : "time_out", now.LevelsWon};
}

}  // namespace events::preparation
