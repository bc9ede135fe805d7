#include "dailychallenge/DailyChallengeGameModeStrategy.h"

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/ResultStar.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/run/Routine.h"
#include "gameplay/render/LevelPicture.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameScreens.h"
#include "ui/effects/Flight.h"
#include "ui/sound/PlaybackController.h"

#include <cmath>
#include <utility>

namespace dailychallenge {

using enum services::WinScreenButtonType;

namespace {

engine::Date DayOf(const gameplay::IGameData& game) {
    return dynamic_cast<const DailyChallengeGameData&>(game).Date;
}

int PercentOf(const gameplay::IGameData& game) {
    return static_cast<int>(std::floor(std::clamp(game.LevelProgress(), 0.0f, 1.0f) * 100));
}

/// Whether other features have cards for the screen after a daily level.
bool HasCards() {
    auto& cards = *core::ProjectContext::GetInstance<banners::WinScreenWidgetsProvidersRegistry>();
    return !cards.GetWinScreenWidgetsList(Mode).empty();
}

/// Replaces the flying star with a small picture of the level, for a calendar that shows pictures.
void TurnInto(const gameplay::LevelData& level, engine::Node& star) {
    for (const auto& part : star.Children()) part->SetActive(false);
    const auto sheet = engine::Assets().Get<engine::Template>("dailychallenge/day_sheet");
    engine::Instantiate(*sheet, &star).Below<gameplay::LevelPicture>()->Show(level);
}

}  // namespace

// ---- During a level

void DailyChallengeGameModeStrategy::OnLevelStarted(std::shared_ptr<Game> game, Window& window) {
    _level = std::dynamic_pointer_cast<DailyChallengeGameData>(game);
    _daily.LevelStarted(*_level);
    BaseGameModeStrategy::OnLevelStarted(std::move(game), window);
}

void DailyChallengeGameModeStrategy::OnProgressChanged(Game& game, float progress) {
    BaseGameModeStrategy::OnProgressChanged(game, progress);
    _daily.Progress().Set(DayOf(game), progress);  // also called while the level is opening
}

std::string DailyChallengeGameModeStrategy::GetLevelTitle() {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    const engine::Date day = _level->Date;
    return engine::Format(texts.GetValueByKey("month_" + day.Format("MM") + "_day"), day.Day());
}

void DailyChallengeGameModeStrategy::OnGameScreenBackClick(Game&) {
    if (_level->ClickSource == PlayClickSource::banner) return services::Screens().OpenHome();
    _daily.Calendar().ChooseOpenMonth();
    _daily.OpenCalendar({.From = ShowCalendarPlacement::game_screen});
}

void DailyChallengeGameModeStrategy::OnLevelCompleted(Game& game, Window& window) {
    game.SetLevelProgress(1);
    _daily.Progress().Set(DayOf(game), 1);
    BaseGameModeStrategy::OnLevelCompleted(game, window);
}

void DailyChallengeGameModeStrategy::OnLost(Game& game, Window& window) {
    _window = window;
    _daily.Progress().Set(DayOf(game), 0);
}

/// The player doesn't want to watch a video for new lives, so the screen after a loss opens.
void DailyChallengeGameModeStrategy::RestartLevel(const std::shared_ptr<Game>&) {
    _window->CloseLevel();
    engine::Run(*this, [this]() -> engine::Routine {
        constexpr engine::AtMost leaving{5, "the end of the level's screen"};
        co_await engine::Until([this] { return !_window || !_window->IsOnScreen(); }, leaving);
        const auto board = _level->LevelData();
        const float shape = static_cast<float>(board->FieldWidth) / static_cast<float>(board->FieldHeight);
        OpenWinScreen(_level, {.Width = std::min(shape, 1.0f)});
    });
}

// ---- After a level, won or lost

void DailyChallengeGameModeStrategy::OpenResult(const gameplay::WinPicture& picture) {
    const std::string month = _level->Date.Format("yyyy-MM") + "-01";
    const std::string_view day = DayText(_level->Date);
    const std::string difference = DayDifference(_level->Date), id = _level->LevelId();
    if (IsWon()) {
        Analytics.Send("dc_win_screen", {"default", "", id, month, day, difference});
    } else {
        Analytics.Send("dc_lose_screen", {"default", PercentOf(*_level), "", id, month, day, difference});
    }
    BaseGameModeStrategy::OpenResult(picture);
    if (!IsWon()) return;
    ui::Playback().PlaySound("CupScreenAnimation");
    OnWinScreenOpened();  // a won day asks for a rating at once, and again when the screen rests
}

services::ResultLook DailyChallengeGameModeStrategy::GetResultLook() {
    services::ResultLook look{.Mark = engine::Assets().Get<engine::Template>("dailychallenge/star"),
        .KeepsOrientation = _daily.Settings().EnabledAutorotation,
        .HasOffers = false,
        .ClickSoundId = _daily.Settings().ClickSoundId};
    look.FillMark = [this, progress = _level->LevelProgress()](engine::Node& mark) {
        _star = mark;
        mark.Get<ResultStar>()->Fill(progress);
    };
    if (IsWon()) {
        MakeWon(look);
    } else {
        MakeLost(look);
    }
    return look;
}

void DailyChallengeGameModeStrategy::MakeWon(services::ResultLook& look) {
    look.ScreenId = "dc_win_screen";
    look.LineKey = "dc_complete_no_reward"_text;
    look.LineValues = {GetLevelTitle()};
    look.Back = [this] { OpenCalendar(); };
    look.Buttons = {{Continue, look.Back}};
}

void DailyChallengeGameModeStrategy::MakeLost(services::ResultLook& look) {
    look.ScreenId = "dc_lose_screen";
    look.HasConfetti = false;
    look.TitleKey = "dc_losescreen_title"_text;
    look.TitleValues = {std::to_string(PercentOf(*_level))};
    look.LineKey =
        _daily.Progress().IsDone(_level->Date) ? "dc_losescreen_done_text"_text : "dc_losescreen_text"_text;
    look.Picture = engine::Assets().Get<engine::Template>("dailychallenge/board");
    look.FillPicture = [board = _level->LevelData()](
                           engine::Node& picture) { picture.Get<gameplay::LevelPicture>()->Show(*board); };
    const auto leave = [](const char* how, auto next) {
        return [how, next] {
            Analytics.Send("dc_lose_screen_close", {HasCards() ? "widget" : "default", how});
            next();
        };
    };
    const auto toCalendar = [this] { OpenCalendar(); };
    look.Back = leave("back", toCalendar);
    look.Buttons = {{Next, leave("restart", [this] { StartAnew(); })}, {Main, leave("calendar", toCalendar)}};
    look.ButtonTextKeys = {{Next, "dc_losescreen_restart"_text}, {Main, "dc_losescreen_calendar"_text}};
}

void DailyChallengeGameModeStrategy::StartAnew() {
    const auto again = std::make_shared<DailyChallengeGameData>(
        _level->Date, PlayClickSource::lose_screen, _level->LevelData());
    // A lost level has nothing to continue, unless a late video has brought new hearts meanwhile.
    const auto started = services::Modes().RequestGameStart(again, false);
    LeaveFor(started);
    if (!started) {
        engine::Log().Error("[daily_challenge] the day can't be played again: " + started.Fault());
    }
}

void DailyChallengeGameModeStrategy::OpenCalendar() {
    CalendarOpening opening{.From = ShowCalendarPlacement::win_screen};
    // If the day was already done, its star is in the calendar. This function may be called twice if the
    // player taps twice.
    if (_star && !_flight && _daily.Calendar().StarOnItsWay()) {
        _flight = ui::Flight::Lift(*_star);
        if (_daily.Settings().Days == DayLook::Pictures) TurnInto(*_level->LevelData(), _flight->GetNode());
    }
    opening.Star = _flight;
    _daily.OpenCalendar(std::move(opening));
}

}  // namespace dailychallenge
