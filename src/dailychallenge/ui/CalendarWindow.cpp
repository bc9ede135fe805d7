#include "dailychallenge/ui/CalendarWindow.h"

#include "core/container/ProjectContext.h"
#include "dailychallenge/server/DailyLevels.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/ui/CalendarEntrance.h"
#include "dailychallenge/ui/CupWindow.h"
#include "dailychallenge/ui/DailyTutorial.h"
#include "engine/assets/Assets.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "services/features/NewsBadge.h"
#include "services/features/TabBarHelper.h"
#include "services/modes/IGameScreens.h"
#include "ui/effects/Flight.h"
#include "ui/kit/Curves.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"

#include <utility>

namespace dailychallenge {

using core::ProjectContext;

namespace {

// Times of the calendar's animations, in seconds.
constexpr float ArrowFade = 0.2f, FlareFade = 0.2f;
constexpr float WaitFade = 0.3f, HintDelay = 0.6f;
constexpr float HintRise = 16;  // units that the download's hint moves up while it appears

services::TabBarHelper& Tabs() {
    return *ProjectContext::GetInstance<services::TabBarHelper>();
}

}  // namespace

void CalendarWindow::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    visit("month", _monthTemplate);
    VISIT(_pages, _previous, _next, _play, _waiting, _hint, _flare, _dynamicFlares, _tabBar, _toast);
}

void CalendarWindow::OnInit() {
    const auto turn = [this](int months) {
        return [this, months] {
            if (!_pages->IsTurning()) TurnTo(_pages->CurrentPage() + months, "arrow_tap");
        };
    };
    _previous->OnClick.Add(*this, turn(-1));
    _next->OnClick.Add(*this, turn(1));
    _play->OnClick.Add(*this, &CalendarWindow::PressPlay);
    _pages->Turned.Add(*this, [this](int page, int from) {
        if (page == from) return;
        DailyChallengeFacade::PlayClick();
        MonthShown("swipe");
    });
    for (const auto& flare : _dynamicFlares) _flareAlphas.push_back(flare->Alpha);
}

void CalendarWindow::Open(CalendarData data) {
    _data = std::move(data);
    auto& game = *_data.Game;
    ui::Flight* star = _data.Opening.Star.Get();
    const DailyChallengeSettings& settings = game.Settings();
    Get<CalendarEntrance>()->Prepare(star ? &star->GetNode() : nullptr,
        settings.HasOpenFade ? settings.OpenFadeSeconds : 0,
        settings.OpenFadeEase);
    if (star) ui::Playback().PlaySound("StarFlyAnimation");  // the sound ends when the star lands
}

// Everything begins anew each time: the last tapped button of the tab bar is still lit, and the day may have
// changed while another screen was open.
void CalendarWindow::ShowLogic(const ui::Callback& onComplete) {
    _tabBar->SetButtons(Tabs().CreateAllButtons(), ui::TabBarButtonType::DailyChallenge);
    services::NewsBadge::AddTo(*_tabBar);
    _toast->Begin();
    FillPages();
    AfterHide();  // removes the old callbacks, because the window may be shown again before it was hidden
    if (_data.Game->Settings().EnabledAutorotation) _keptOrientation.emplace();
    _data.Game->Calendar().Changed.Add(*this, &CalendarWindow::Refresh);
    _data.Game->Play().Changed.Add(*this, &CalendarWindow::ShowWaiting);
    AbstractWindowViewController::ShowLogic(onComplete);
}

// ---- The pages of the months

void CalendarWindow::FillPages() {
    const int count = static_cast<int>(Months().size());
    _months.assign(Months().size(), {});
    _pages->SetPages(
        count,
        [this](int month, engine::Node& parent) {
            auto& page = *engine::Instantiate(*_monthTemplate, &parent).Get<MonthPage>();
            _months[month] = page;
            page.Show(Months()[month], *_data.Game);
            page.Cup().StateChanged.Add(*this, &CalendarWindow::ShowDynamicFlares);
        },
        _data.Game->Calendar().OpeningMonth());
    MonthShown("show_calendar");
}

void CalendarWindow::Refresh() {
    // If a new month has begun or the clock was set back, there may be other months, even if their number is
    // the same. On a new day, the calendar turns to today's month.
    const int opening = _data.Game->Calendar().OpeningMonth();
    const bool areSame = _months.size() == Months().size() && _pages->CurrentPage() == opening &&
                         CurrentPage().Month() == Months()[static_cast<std::size_t>(opening)].Month;
    if (!areSame) return FillPages();
    for (std::size_t i = 0; i < _months.size(); ++i) {
        if (_months[i]) _months[i]->Show(Months()[i], *_data.Game);
    }
    ShowFlare();
}

void CalendarWindow::TurnTo(int month, std::string_view by) {
    if (month == _pages->CurrentPage() || !_pages->TurnTo(month)) return;
    DailyChallengeFacade::PlayClick();
    MonthShown(by);
}

void CalendarWindow::MonthShown(std::string_view by) {
    _data.Game->Play().StopWaiting();
    ShowArrows(IsSubscribed());
    ShowFlare();
    ShowDynamicFlares();
    if (_pages->IsTurning()) KeepOrientationWhileTurning();
    CurrentPage().Cup().TryAgain();
    _toast->Follow(&CurrentPage().Cup());
    _data.Game->Calendar().TurnedTo(_pages->CurrentPage());
    const engine::Date month = CurrentPage().Month();
    _data.Game->FetchCup(month);
    Analytics.Send("dc_calendar_month_show", {MonthText(month), by});
    if (!_data.Game->Levels().IsKnown(month)) {
        ReportError(ErrorCode::NoExpectedData, std::to_string(month.Month()), "cup");
    }
}

void CalendarWindow::ShowArrows(bool isAnimated) {
    const int page = _pages->CurrentPage();
    const auto show = [isAnimated](ui::PressableButton& arrow, bool isShown) {
        auto& group = *arrow.Get<engine::CanvasGroup>();
        group.BlocksTouches = isShown;
        engine::Fade(group, isShown ? 1 : 0, isAnimated ? ArrowFade : 0);
    };
    show(*_previous, page > 0);
    show(*_next, page + 1 < _pages->PageCount());
}

void CalendarWindow::ShowFlare() {
    const CupState& cup = Months()[_pages->CurrentPage()].Cup;
    engine::Kill(_flareFade);
    const bool isLit = cup.IsWon() && cup.IsReceived;
    _flareFade = engine::Fade(*_flare, isLit ? 1 : 0, FlareFade).Ease(engine::Ease::InOutSine);
}

void CalendarWindow::ShowDynamicFlares() {
    const bool hasPicture = CurrentPage().Cup().GetState() == awards::AwardPicture::State::Shown;
    if (std::exchange(_hasDynamicFlares, hasPicture) == hasPicture) return;
    for (std::size_t i = 0; i < _dynamicFlares.size(); ++i) {
        engine::Fade(*_dynamicFlares[i], hasPicture ? _flareAlphas[i] : 0, FlareFade);
    }
}

void CalendarWindow::KeepOrientationWhileTurning() {
    if (!_data.Game->Settings().EnabledAutorotation) return;
    engine::Run(*this, [seconds = _pages->TurnSeconds()]() -> engine::Routine {
        const core::KeptOrientation kept;
        co_await engine::Seconds(seconds);
    });
}

// ---- Animations and windows that open without a tap

void CalendarWindow::OnSubscribe() {
    _tabBar->Subscribe([this](ui::TabBarButtonType tab) { Leave(tab); }, &DailyChallengeFacade::PlayClick);
    CurrentPage().Cup().GetNode().SetActive(true);
    GoOn();
}

void CalendarWindow::OnUnsubscribe() {
    _tabBar->Unsubscribe();
    _toast->SetTakesInput(false);
    _data.Game->Play().StopWaiting();
}

void CalendarWindow::AfterHide() {
    _keptOrientation.reset();
    _data.Game->Calendar().Changed.RemoveAll(*this);
    _data.Game->Play().Changed.RemoveAll(*this);
}

void CalendarWindow::GoOn() {
    auto& calendar = _data.Game->Calendar();
    if (const auto day = calendar.StarOnItsWay()) {
        if (ui::Flight* star = _data.Opening.Star.Get()) return LandStar(*star, *day);
        calendar.StarHasLanded();
    }
    const auto cups = calendar.CupsToGive();
    if (!_data.Opening.IsForOneMonth && !cups.empty()) return GiveCup(cups.back());
    _keptOrientation.reset();
    if (!_data.Game->Progress().IsTutorialSeen()) return ShowTutorial();
    _toast->SetTakesInput(true);
    if (std::exchange(_data.Opening.PlaysAtOnce, false)) PressPlay();
}

void CalendarWindow::LandStar(ui::Flight& star, engine::Date day) {
    constexpr float longest = 5;  // the most seconds for which the player can't tap
    auto land = [this, hold = ui::InputLocker::Hold(ScreenId(), longest)]() mutable {
        _data.Opening.Star = {};
        _data.Game->Calendar().StarHasLanded();
        hold.Unlock();
        GoOn();
    };
    const engine::Rect* place = CurrentPage().PlaceOf(day);
    if (!place) {
        engine::Destroy(star.GetNode());
        return land();
    }
    star.KeepScreen();
    star.To(*place, {.Rise = 0.5f, .Size = 0.8f}, engine::Guard(*this, land));
}

void CalendarWindow::GiveCup(int month) {
    _toast->End();  // the cup's own window says so if its picture is missing
    const engine::Date date = Months()[month].Month;
    engine::Run(*this, [this, month, date]() -> engine::Routine {
        constexpr float longest = 10;  // the most seconds for which the player can't tap
        auto hold = ui::InputLocker::Hold(ScreenId(), longest);
        if (month != _pages->CurrentPage()) {
            TurnTo(month, "show_calendar");
            co_await engine::Seconds(_pages->TurnSeconds());
        }
        ui::Playback().PlaySound("CalendarMonthAnimation");
        co_await engine::Seconds(CurrentPage().PlayWave());
        hold.Unlock();
        if (CurrentPage().Month() != date) co_return GoOn();  // a new month has begun meanwhile

        // The cup counts as given, even if the animation is interrupted.
        auto& cupPlace = CurrentPage().Cup().GetNode();
        _data.Game->CupGiven(CurrentPage().Month());
        const MonthState& state = Months()[_pages->CurrentPage()];
        Manager().Open<CupWindow>({state, engine::RectOf(cupPlace)}, {.IsPopup = true});
        cupPlace.SetActive(false);  // the cup is in the window above now
        Refresh();
    });
}

void CalendarWindow::ShowTutorial() {
    // After the tutorial, the player may want to look at the calendar first.
    _data.Opening.PlaysAtOnce = false;
    _data.Game->Progress().TutorialSeen();
    Analytics.Send("dc_calendar_info_show");
    Manager().Open<DailyTutorial>(
        {engine::Assets().Get<ui::SlidedPages>("dailychallenge/tutorial_pages")}, {.IsPopup = true});
}

// ---- Play, and leaving the calendar

void CalendarWindow::PressPlay() {
    if (_pages->IsTurning()) return;  // the player still sees two months
    DailyChallengeFacade::PlayClick();
    if (const auto day = CurrentPage().Chosen()) {
        _data.Game->Play().Press(*day, PlayClickSource::calendar, _play->GetNode());
    }
}

void CalendarWindow::ShowWaiting() {
    const bool isWaiting = _data.Game->Play().IsWaiting();
    if (std::exchange(_isWaiting, isWaiting) == isWaiting) return;
    // The card above already says that something is missing.
    if (isWaiting && _toast->GetNode().Active()) return;
    _play->SetInteractable(!isWaiting);
    engine::Kill(_wait);
    auto& hint = engine::RectOf(_hint->GetNode());
    const float place = engine::RectOf(_play->GetNode()).OffsetMax().Y + HintRise / 2;
    engine::Sequence wait(*this);
    _waiting->GetNode().SetActive(true);  // it turns in every frame, so it is there only while it is seen
    wait.Append(engine::Fade(*_waiting, isWaiting ? 1 : 0, WaitFade).Ease(ui::DefaultCurve));
    if (isWaiting) {
        hint.Pos.Y = place - HintRise;
        wait.Wait(HintDelay);
        wait.Append(engine::MoveY(hint, place, WaitFade).Ease(ui::DefaultCurve));
    } else {
        wait.Join(engine::MoveY(hint, place - HintRise, WaitFade).Ease(ui::DefaultCurve));
        wait.OnComplete([this] { _waiting->GetNode().SetActive(false); });
    }
    wait.Join(engine::Fade(*_hint, isWaiting ? 1 : 0, WaitFade).Ease(ui::DefaultCurve));
    _wait = wait;
}

void CalendarWindow::OnEscape() {
    services::Screens().OpenHome();
}

void CalendarWindow::Leave(ui::TabBarButtonType tab) {
    if (tab != ui::TabBarButtonType::DailyChallenge) Tabs().HandleTabBarClick(tab);
}

}  // namespace dailychallenge
