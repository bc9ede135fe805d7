#include "events/preparation/PreparationEvent.h"

#include "events/core/life/LiveEvent.h"
#include "events/core/ui/EventVisit.h"
#include "events/core/ui/WidgetIds.h"
#include "events/preparation/PreparationProgress.h"
#include "events/preparation/PreparationScreen.h"
#include "events/preparation/points/ProgressCard.h"

namespace events::preparation {

bool PreparationProgress::OpenScreen(const ScreenRequest& request) {
    const auto look = _event.Content().Get<FieldLook>("screen");
    if (!look) return false;
    if (const std::string fault = FaultsWith(*look); !fault.empty()) {
        // If a new version of one package is on its way, its old content says nothing about the others.
        if (!_event.Packages().IsReady()) return false;
        // If the game was closed during an update, only one of the two packages is new.
        const bool isFieldOld = FindPackage(_event.Record().PackagesData.Update, EventPackageType::Resources);
        _event.Packages().ReDownload(
            isFieldOld ? EventPackageType::Resources : EventPackageType::Levels, fault);
        return false;
    }
    const EventPosition position = Position();
    const bool countsLevels = LevelMode() == EventLevelMode::Self;
    const EventVisit visit(_event, request);
    const engine::Ref<PreparationProgress> self = *this;
    const bool isOpen = visit.Open<PreparationScreen>({.Event = visit.Screen(),
        .Look = look,
        .State = State(),
        .Level = countsLevels ? static_cast<int>(position.LevelsWon) + 1 : 0,
        .Levels = countsLevels ? static_cast<int>(position.Levels) : 0,
        .IsCompleted = position.IsComplete,
        .PointsAtPlay = PointsAtPlay(),
        .SortingOrder = _event.AllSettings().PopupSortingOrder,
        .Play =
            [visit, self](engine::Rect& button) {
                if (!self) return;
                self->PlayPressed();
                visit.Play(self->NextLevel(), button);
            },
        .Main = [visit] { visit.LeaveToMenu(); },
        .StepShown =
            [self](std::int32_t last) {
                if (self) self->StepShown(last);
            },
        .ShowWon = [visit] { visit.ShowWon(); }});
    if (isOpen) visit.Begin();
    return isOpen;
}

/// A card about the event may appear until the player knows that it is won.
bool PreparationProgress::MayShowCard() const {
    return !_event.Has(EventFlag::FinishPopupShown) &&
           !_files.Event->Has(PreparationEventFlag::IsWinShownOnCard);
}

std::optional<banners::WidgetData> PreparationProgress::MakeProgressCard(std::function<void()> open) {
    const auto look = _event.Content().Get<FieldLook>("screen");
    if (!look) return std::nullopt;
    const CardNumbers numbers = OnCard();
    const std::size_t gifts = State().NewSteps().size();
    return ProgressCard::Of({.Look = look,
                                .Numbers = numbers,
                                .Steps = static_cast<int>(Position().Stages),
                                .CountsPoints = LevelMode() == EventLevelMode::ScorePoints,
                                .IsMoving = IsNewOnCard(),
                                .HasGifts = gifts > (numbers.IsStepPassed ? 1u : 0u)},
        {.Id = CardIdOf(EventFace::Of(_event)),
            .Feature = _event.Content().Feature(),
            .End = _event.End(),
            .Button = banners::CardButton{"um_holiday_widget_button_text"_text, std::move(open)},
            .Content = _event.Content().Get<engine::Template>("progress"),
            .Card = _event.Content().Get<engine::Template>("progress_card"),
            .Shown = engine::Guard(*this, [this] { ShownOnCard(); })});
}

CardReport PreparationProgress::ReportOnCard() const {
    const EventPosition now = Position();
    if (IsWin()) return {"completed", now.LevelsWon, now.Stages};
    return {_event.State() == GeneralState::Active ? "active" : "time_out", now.LevelsWon, now.Stage};
}

}  // namespace events::preparation
