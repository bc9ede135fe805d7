#include "gallery/events/MapGallery.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Clock.h"
#include "events/core/ui/EventPopups.h"
#include "events/map/MapEvent.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>

namespace gallery {

void MapGallery::Fields(engine::Visitor& visit) {
    VISIT(_windows);
    visit("stages", _state.LevelsByStages);
    visit("won", _state.LevelsWon);
    visit("progress", _state.Progress);
    visit("currentLevelState", _state.CurrentLevelState);
}

void MapGallery::OnStart() {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    _event.emplace(events::map::MapInfo(), "lantern_road");
    std::uint32_t last = 0;
    for (const std::uint32_t levels : _state.LevelsByStages) {
        last += levels;
        _state.MedalsByLevels.push_back(last - 1);
    }
    core::ProjectContext::AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) {
            _windows->Initialize(&texts);
            Open(events::map::MapNews::None);
        });
}

void MapGallery::Open(events::map::MapNews news) {
    _windows->Open<events::map::MapScreen>(
        {.Event = {.Content = _event->Feature(),
             .End = engine::Clock().UtcNow() + engine::Duration::Hours(148.5f),
             .ShowTutorial = [this](bool) { return events::EventPopups(Face()).ShowTutorial(); },
             .Back = [this] { Restart(); }},
            .Look = _event->Get<events::map::MapLook>("screen"),
            .State = _state,
            .News = news,
            .Play = [this](const engine::Rect&) { Win(); },
            .ShowRewards =
                [this] {
                    const std::uint32_t stage =
                        _state.IsCompleted() ? Stages() : _state.StageOf(_state.LevelsWon);
                    return events::EventPopups(Face()).ShowReward(
                        {.IsStageChange = true, .Award = stage, .Rewards = {}}, static_cast<int>(stage));
                }});
}

/// The made-up event with its awards. The id of an award is the number of the stage that gives it, from 1.
events::EventFace MapGallery::Face() const {
    events::EventFace face{.Kind = &events::map::MapInfo(), .Content = &*_event};
    for (std::uint32_t stage = 0; stage < Stages(); ++stage) face.Awards.push_back({stage + 1, stage});
    return face;
}

void MapGallery::Restart() {
    _state.LevelsWon = 0;
    _windows->Close<events::map::MapScreen>(false);
    Open(events::map::MapNews::None);
}

void MapGallery::Win() {
    const std::uint32_t won = _state.LevelsWon++;
    _state.Progress = 0;
    const bool isLast = std::ranges::find(_state.MedalsByLevels, won) != _state.MedalsByLevels.end();
    _windows->Close<events::map::MapScreen>(false);
    Open(isLast ? events::map::MapNews::Award : events::map::MapNews::None);
}

}  // namespace gallery
