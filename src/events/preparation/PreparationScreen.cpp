#include "events/preparation/PreparationScreen.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "engine/draw/Canvas.h"
#include "engine/tween/Targets.h"
#include "platform/native/IQuellUtils.h"
#include "ui/kit/Curves.h"
#include "ui/sound/PlaybackController.h"

#include <string>
#include <utility>

namespace events::preparation {

namespace {

constexpr const char* GiftSound = "um_ev_preparation_animation";
constexpr const char* OtherGiftSound = "um_ev_preparation_box_opening";  // for packages without the first one
constexpr const char* PlacementSound = "um_ev_preparation_item_placement";

}  // namespace

void PreparationScreen::Fields(engine::Visitor& visit) {
    EventScreen::Fields(visit);
    VISIT(_field, _strip, _sheet, _gift, _burst, _hand, _alone);
}

void PreparationScreen::OnInit() {
    EventScreen::OnInit();
    _play->OnClick.Add(*this, [this] {
        Click();
        if (_data.IsCompleted) {
            _data.Main();
        } else {
            _data.Play(engine::RectOf(_play->GetNode()));
        }
    });
}

// ---- Opening the screen

void PreparationScreen::Open(PreparationScreenData data) {
    _isFirstVisit = data.Event.IsFirstVisit;
    Enter(data.Event);
    _data = std::move(data);
    if (_data.SortingOrder) GetNode().GetOrAdd<engine::Canvas>().Order = _data.SortingOrder;
    ShowWords();
    // The field and the strip are as the player saw them last.
    const std::vector<FieldStep> news = _data.State.NewSteps();
    const bool hasNews = !news.empty(), isAtRest = _data.IsCompleted && !hasNews;
    _field->Show(_data.Look, _data.State.OpenedItems());
    for (const FieldStep& step : news) _field->Prepare(step.Show);
    ShowStatusBar(_field->IsDark());
    _strip->Show(_data.Look,
        hasNews ? _data.State.StripBefore() : _data.State.StripNow(),
        !hasNews && !_data.IsCompleted);
    if (isAtRest) {
        _sheet->Alpha = 0;
        LeavePlayAlone(0);
    }
    _gift->GetNode().SetActive(false);
    SetIsBusy(!isAtRest);
}

/// The status bar fits the light on the field, not the theme.
void PreparationScreen::ShowStatusBar(bool isOnDark) {
    _traits.StatusBar = isOnDark ? core::StatusBarStyle::Light : core::StatusBarStyle::Dark;
    auto* device = core::ProjectContext::TryGetInstance<platform::IQuellUtils>();
    if (device && IsShown()) device->SetStatusBar(_traits.StatusBar);
}

void PreparationScreen::ShowWords() {
    _title->SetKey(_data.IsCompleted ? "um_holiday_title_completed"_text : "um_holiday_title"_text);
    _play->Text().SetKey(_data.IsCompleted ? "um_holiday_main"_text : "um_holiday_play"_text);
    if (_data.IsCompleted || _data.Levels == 0) {
        _play->Note().SetText("");
    } else {
        _play->Note().SetKey(
            "um_holiday_level"_text, {std::to_string(_data.Level), std::to_string(_data.Levels)});
    }
}

/// Nothing of a gift follows the player to the next screen, neither its sounds nor the popup about the win.
void PreparationScreen::OnHide(bool playAnimation, ui::Callback onComplete) {
    engine::Kill(_show);
    EventScreen::OnHide(playAnimation, std::move(onComplete));
}

void PreparationScreen::OnSubscribe() {
    core::DelayFrames(*this, [this] {
        if (IsSubscribed()) Begin();
    });
}

/// Shows what the player should see next. Called when the screen has opened, and after each popup.
void PreparationScreen::Begin() {
    if (std::exchange(_isFirstVisit, false) && ShowTutorial()) return;
    if (_isBusy && !_show.Active()) {
        Arrive();
    } else if (!_isBusy) {
        Rest();
    }
    if (_data.PointsAtPlay) _hand->Start(2);
}

void PreparationScreen::OnUnsubscribe() {
    _hand->Stop();
    if (!_isBusy) return;
    // The sounds of a gift stop if the player leaves during its animation.
    const auto& sounds = *GetNode().Get<core::FeatureScope>();
    for (const char* sound : {GiftSound, OtherGiftSound, PlacementSound}) {
        ui::Playback().StopAllSounds(sounds.SoundId(sound));
    }
}

void PreparationScreen::SetIsBusy(bool isBusy) {
    _isBusy = isBusy;
    _info->SetInteractable(!isBusy);
    _play->SetInteractable(!isBusy);
    _strip->SetIsFree(!isBusy);
}

// ---- What has happened since the last visit

void PreparationScreen::Arrive() {
    const std::vector<FieldStep> steps = _data.State.NewSteps();
    if (!steps.empty()) return ShowSteps(steps);
    if (_data.IsCompleted || _strip->RowCount() == 0) return Rest();
    _strip->Arrive([this] { Rest(); });
}

void PreparationScreen::Rest() {
    SetIsBusy(false);
    if (_data.IsCompleted && _data.ShowWon) _data.ShowWon();
}

void PreparationScreen::ShowSteps(const std::vector<FieldStep>& steps) {
    engine::Sequence show(*this);
    for (const FieldStep& step : steps) {
        // The step counts as shown at once, even if the player leaves now.
        _data.State.LastAwarded = step.To;
        _data.StepShown(step.To);
        AddStep(show, step, &step == &steps.back());
    }
    show.OnComplete([this] { Rest(); });
    _show = show;
}

void PreparationScreen::AddStep(engine::Sequence& show, const FieldStep& step, bool isLast) {
    constexpr float pause = 0.5f, checks = 0.45f, sounds = 0.4667f, moves = 0.4f, sheetGoes = 0.2f,
                    dawns = 0.25f;
    show.Wait(pause).Call([this] { OpenGift(); });

    engine::Sequence flight = _gift->Fly(_field->GetNode(), [this] {
        _burst->GetNode().SetWorldPosition(_gift->GetNode().WorldPosition());
        _burst->Play();
    });
    flight.CallAt(checks, [this] {
        if (StepSlot* slot = _strip->SlotOf(_strip->Current())) slot->DrawCheck();
    });
    flight.CallAt(sounds, [this] {
        const bool hasOwn = Event().Content->Sounds.contains(GiftSound);
        ui::Playback().PlaySound(GetNode(), hasOwn ? GiftSound : OtherGiftSound);
    });
    show.Append(flight);

    show.Call([this] { ui::Playback().PlaySound(GetNode(), PlacementSound); });
    engine::Sequence change = _field->Change(step.Hide, step.Show);
    change.CallAt(dawns, [this, isDark = _field->IsDark()] { ShowStatusBar(isDark); });
    show.Append(change);
    if (!step.FinalHide.empty()) show.Call([this, ids = step.FinalHide] { _field->Hide(ids); });

    if (isLast && _data.State.IsWin) {
        show.Call([this] {
            LeavePlayAlone(moves);
            engine::Fade(*_sheet, 0, sheetGoes);
        });
        return;
    }
    show.Call([this, isLast, next = step.To + 1] {
        _strip->Change(isLast ? _data.State.StripNow() : _data.State.StripAt(next, false, true), moves);
    });
    show.Wait(moves);
}

/// Moves the Play button to the middle of the screen. On tablets it was beside the steps.
void PreparationScreen::LeavePlayAlone(float seconds) {
    engine::Node& play = _play->GetNode();
    const engine::Vec2 from = play.WorldPosition();
    play.SetParent(_alone.Get(), engine::Keep::Local);
    if (seconds <= 0) return;
    play.SetWorldPosition(from);
    // The way ends in the new place, wherever that is when the tablet has been turned.
    engine::Move(engine::RectOf(play), {}, seconds).Ease(ui::DefaultCurve);
}

void PreparationScreen::OpenGift() {
    StepSlot* slot = _strip->SlotOf(_strip->Current());
    if (!slot) return;
    _gift->Take(slot->Gift(), *_data.Look);
    slot->SetGift(0);
}

}  // namespace events::preparation
