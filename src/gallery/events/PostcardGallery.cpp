#include "gallery/events/PostcardGallery.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Clock.h"
#include "events/postcard/PostcardEvent.h"
#include "ui/sound/PlaybackController.h"

namespace gallery {

void PostcardGallery::Fields(engine::Visitor& visit) {
    VISIT(_windows, _preview, _cards, _won, _progress, _current);
}

void PostcardGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    _event.emplace(events::postcard::PostcardInfo(), "sea_mail");
    _state.Current = static_cast<std::size_t>(_current);
    for (const int levels : _cards) {
        const bool isEarlier = _state.Cards.size() < _state.Current;
        const events::postcard::CellState cell{.State = isEarlier
                                                            ? events::postcard::PostcardLevelState::Complete
                                                            : events::postcard::PostcardLevelState::Unlocked};
        _state.Cards.push_back(
            {std::vector<events::postcard::CellState>(static_cast<std::size_t>(levels), cell)});
    }
    auto& cells = _state.Cards[_state.Current].Cells;
    for (const int won : _won) cells[won - 1].State = events::postcard::PostcardLevelState::Complete;
    for (std::size_t i = 0; i < cells.size(); ++i)
        cells[i].LevelId = "Level " + std::to_string(_state.NumberOf({_state.Current, i}));
    for (std::size_t i = 0; i < _progress.size(); ++i) cells[i].Progress = _progress[i];
    core::ProjectContext::AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) {
            _windows->Initialize(&texts);
            Open({});
        });
}

void PostcardGallery::Open(events::postcard::PostcardNews news) {
    _windows->Close<events::postcard::PostcardScreen>(false);
    _state.SortCards();
    _windows->Open<events::postcard::PostcardScreen>(
        {.Event = {.Content = _event->Feature(),
             .End = engine::Clock().UtcNow() + engine::Duration::Hours(102.3f),
             .ShowTutorial = [](bool) { return false; },
             .Back = [this] { Open({}); }},
            .Look = _event->Get<events::postcard::PostcardLook>("screen"),
            .State = _state,
            .News = news,
            .Preview = _preview.Get(),
            .Play = [this](const events::postcard::CellPlace& level, const engine::Rect&) { Win(level); },
            .ShowRewards = [](const ui::Callback&) { return false; }});
}

void PostcardGallery::Win(const events::postcard::CellPlace& level) {
    events::postcard::CardState& card = _state.Cards[level.Card];
    card.Cells[level.Cell] = {.State = events::postcard::PostcardLevelState::Complete};
    const bool isFull = !card.FirstOpen();
    if (isFull && level.Card + 1 < _state.Cards.size()) _state.Current = level.Card + 1;
    Open({.Won = level, .IsCardFull = isFull});
}

}  // namespace gallery
