#include "dailychallenge/DailyResults.h"

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/ResultStar.h"
#include "dailychallenge/state/Dates.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "gameplay/render/LevelPicture.h"
#include "ui/effects/Flight.h"

#include <cmath>

namespace dailychallenge {

namespace {

int PercentOf(const DailyChallengeGameData& level) {
    return static_cast<int>(std::floor(std::clamp(level.LevelProgress(), 0.0f, 1.0f) * 100));
}

bool IsWon(const DailyChallengeGameData& level) {
    return level.LevelProgress() == 1;
}

/// Of other features, below the star.
bool HasCards() {
    auto& cards = *core::ProjectContext::GetInstance<banners::WinScreenWidgetsProvidersRegistry>();
    return !cards.GetWinScreenWidgetsList(Mode).empty();
}

}  // namespace

std::string DailyResults::TitleOf(engine::Date day) {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    return engine::Format(texts.GetValueByKey("month_" + day.Format("MM") + "_day"), day.Day());
}

services::ResultLook DailyResults::LookOf(
    const DailyChallengeGameData& level, std::function<void()> restart) {
    services::ResultLook look{.Mark = engine::Assets().Get<engine::Template>("dailychallenge/star")};
    look.FillMark = [this, progress = level.LevelProgress()](engine::Node& mark) {
        _star = mark;
        mark.Get<ResultStar>()->Fill(progress);
    };
    IsWon(level) ? MakeWon(look, level) : MakeLost(look, level, std::move(restart));
    return look;
}

void DailyResults::MakeWon(services::ResultLook& look, const DailyChallengeGameData& level) {
    using enum services::WinScreenButtonType;
    look.ScreenId = "dc_win_screen";
    look.LineKey = "dc_complete_no_reward";
    look.LineValues = {TitleOf(level.Date)};
    look.Back = [this] { OpenCalendar(); };
    look.Buttons = {{Continue, look.Back}};
}

void DailyResults::MakeLost(
    services::ResultLook& look, const DailyChallengeGameData& level, std::function<void()> restart) {
    using enum services::WinScreenButtonType;
    look.ScreenId = "dc_lose_screen";
    look.HasConfetti = false;
    look.TitleKey = "dc_losescreen_title";
    look.TitleValues = {std::to_string(PercentOf(level))};
    look.LineKey = "dc_losescreen_text";
    look.Picture = engine::Assets().Get<engine::Template>("dailychallenge/board");
    look.FillPicture = [board = level.LevelData()](
                           engine::Node& picture) { picture.Get<gameplay::LevelPicture>()->Show(*board); };
    const auto leave = [](const char* how, const std::function<void()>& next) {
        return [how, next] {
            Log.Send("dc_lose_screen_close", {HasCards() ? "widget" : "default", how});
            next();
        };
    };
    const auto toCalendar = [this] { OpenCalendar(); };
    look.Back = leave("back", toCalendar);
    look.Buttons = {{Next, leave("restart", restart)}, {Main, leave("calendar", toCalendar)}};
    look.ButtonTextKeys = {{Next, "dc_losescreen_restart"}, {Main, "dc_losescreen_calendar"}};
}

void DailyResults::OpenCalendar() {
    CalendarOpening opening{.From = ShowCalendarPlacement::win_screen};
    // A day that was done before has its star already. Who is in a hurry comes here twice.
    if (_star && !_flight && _game.Calendar().StarOnItsWay()) _flight = ui::Flight::Lift(*_star);
    opening.Star = _flight;
    _game.OpenCalendar(std::move(opening));
}

void DailyResults::Report(const DailyChallengeGameData& level) const {
    const std::string month = level.Date.Format("yyyy-MM") + "-01";
    const std::string_view day = DayText(level.Date);
    const std::string difference = DayDifference(level.Date);
    if (IsWon(level)) {
        Log.Send("dc_win_screen", {"default", "", level.LevelId(), month, day, difference});
    } else {
        Log.Send(
            "dc_lose_screen", {"default", PercentOf(level), "", level.LevelId(), month, day, difference});
    }
}

}  // namespace dailychallenge
