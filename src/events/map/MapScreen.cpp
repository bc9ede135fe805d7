#include "events/map/MapScreen.h"

#include "core/runtime/Delays.h"
#include "engine/layout/Fitters.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"

#include <string>
#include <utility>

namespace events::map {

void MapScreen::Fields(engine::Visitor& visit) {
    EventScreen::Fields(visit);
    VISIT(_road, _picture, _scene);
}

void MapScreen::OnInit() {
    EventScreen::OnInit();
    _play->OnClick.Add(*this, [this] {
        if (_road->IsShowingStep()) return;  // the next level isn't lit yet
        if (_data.State.IsCompleted()) {
            GoBack();
        } else {
            Play(engine::RectOf(_play->GetNode()));
        }
    });
    _road->LevelTapped.Add(*this, &MapScreen::Play);
}

void MapScreen::Play(engine::Rect& button) {
    Click();
    _data.Play(button);
}

// ---- Opening the screen

void MapScreen::Open(MapScreenData data) {
    Enter(data.Event);
    _data = std::move(data);
    _waitsForTutorial = Event().IsFirstVisit;
    _title->SetKey("um_map_simple_title"_text);
    ShowBackground();
    ShowRoad();
    ShowButton();
}

void MapScreen::ShowBackground() {
    const MapLook& look = *_data.Look;
    const bool isPicture = look.Background == MapType::WithBackImage && look.SingleBack;
    _picture->GetNode().SetActive(isPicture);
    if (isPicture) {
        _picture->SetSprite(look.SingleBack);
        const engine::Vec2 size = look.SingleBack->NativeSize();
        _picture->GetNode().GetOrAdd<engine::AspectFitter>().Aspect = size.X / size.Y;
    }
    if (look.Background == MapType::WithBackApplications && look.SingleBackApplication) {
        engine::RectOf(engine::Instantiate(*look.SingleBackApplication, _scene.Get())).Fill();
    }
}

/// If an animation of the latest win follows, the map opens as it was before.
void MapScreen::ShowRoad() {
    MapState state = _data.State;
    if (_data.News == MapNews::Award) {
        --state.LevelsWon;
        state.Progress = 0;
    }
    _road->Show(_data.Look, std::move(state));
}

void MapScreen::ShowButton() {
    const MapState& state = _data.State;
    _play->Note().GetNode().SetActive(!state.IsCompleted());
    if (state.IsCompleted()) return _play->Text().SetKey("common_done"_text);
    _play->Text().SetKey(
        state.Progress > 0 ? "main_screen_button_continue_game"_text : "main_screen_button_new_game"_text);
    _play->Note().SetKey("game_screen_level_nr"_text, {std::to_string(state.CurrentLevel() + 1)});
}

void MapScreen::AfterShow() {
    const MapNews news = std::exchange(_data.News, MapNews::None);
    const auto tell = [this] {
        _hasRewards = true;
        ShowRewards();
    };
    if (news == MapNews::Gift) tell();
    // The first layout fills the road's rows again, and must find them in their old state.
    if (news == MapNews::Award) core::DelayFrames(*this, [this, tell] { _road->ShowStep(tell); });
    if (!std::exchange(_waitsForTutorial, false)) return;
    // The tutorial opens after `pause` seconds. The player can't tap anything until then, but never for more
    // than `longest` seconds.
    constexpr float pause = 0.3f, longest = 2;
    core::InvokeAction(
        *this,
        [this, hold = ui::InputLocker::Hold(ScreenId(), longest)]() mutable {
            hold.Unlock();
            ShowTutorial();
        },
        pause);
}

/// Opens the popup with awards, but not over the tutorial, and not after the player has left the screen.
void MapScreen::ShowRewards() {
    if (!IsSubscribed() || !std::exchange(_hasRewards, false)) return;
    if (_data.ShowRewards()) ui::Playback().PlaySound(GetNode(), "lo_win");
}

}  // namespace events::map
