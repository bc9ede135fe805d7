#include "gallery/events/PreparationGallery.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Clock.h"
#include "events/core/ui/EventPopups.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/points/ProgressCard.h"
#include "ui/sound/PlaybackController.h"

namespace gallery {

void PreparationGallery::Step::Fields(engine::Visitor& visit) {
    VISIT(Levels, Show);
}

void PreparationGallery::Fields(engine::Visitor& visit) {
    VISIT(_windows, _cards, _steps);
    visit("won", _state.Progress);
    visit("lastAwarded", _state.LastAwarded);
}

void PreparationGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    _event.emplace(events::preparation::PreparationInfo(), "garden_party");
    std::int32_t from = 0;
    for (const Step& step : _steps) {
        _state.Steps.push_back({from, from + step.Levels - 1, {}, step.Show, {}});
        from += step.Levels;
    }
    core::ProjectContext::AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) {
            _windows->Initialize(&texts);
            Open();
        });
}

void PreparationGallery::Open() {
    const std::int32_t levels = _state.Steps.back().To + 1;
    _state.IsWin = _state.Progress >= levels;
    _windows->Open<events::preparation::PreparationScreen>(
        {.Event = {.Content = _event->Feature(),
             .End = engine::Clock().UtcNow() + engine::Duration::Hours(148.5f),
             .ShowTutorial =
                 [this](bool) {
                     return events::EventPopups(
                         {.Kind = &events::preparation::PreparationInfo(), .Content = &*_event})
                         .ShowTutorial();
                 },
             .Back = [this] { Restart(); }},
            .Look = _event->Get<events::preparation::FieldLook>("screen"),
            .State = _state,
            .Level = _state.Progress + 1,
            .Levels = levels,
            .IsCompleted = _state.IsWin,
            .PointsAtPlay = _state.Progress == 0,
            .Play = [this](const engine::Rect&) { Win(); },
            .Main = [this] { Restart(); },
            .StepShown = [this](std::int32_t last) { _state.LastAwarded = last; }});
}

void PreparationGallery::Restart() {
    _state.Progress = 0;
    _state.LastAwarded = -1;
    _windows->Close<events::preparation::PreparationScreen>(false);
    Open();
}

void PreparationGallery::Win() {
    ++_state.Progress;
    _state.IsWin = _state.Progress > _state.Steps.back().To;
    _windows->Close<events::preparation::PreparationScreen>(false);
    ShowCard();
}

void PreparationGallery::ShowCard() {
    const events::preparation::ProgressCardData card{
        .Look = _event->Get<events::preparation::FieldLook>("screen"),
        .Numbers = events::preparation::CardNumbers::Moving(_state, _state.Progress - 1),
        .Steps = static_cast<int>(_state.Steps.size()),
        .IsMoving = true};
    _cards->Fill({events::preparation::ProgressCard::Of(card,
        {.Feature = _event->Feature(),
            .End = engine::Clock().UtcNow() + engine::Duration::Hours(148.5f),
            .Button = banners::CardButton{"um_holiday_widget_button_text"_text, [this] { Open(); }}})});
    _cards->SetIsOnTop(true);
    _cards->Reveal();
}

}  // namespace gallery
