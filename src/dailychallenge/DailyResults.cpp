#include "dailychallenge/DailyResults.h"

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

std::string MonthOfResult(engine::Date day) {
    return day.Format("yyyy-MM") + "-01";
}

}  // namespace

std::string DailyResults::TitleOf(engine::Date day) {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    return engine::Format(texts.GetValueByKey("month_" + day.Format("MM") + "_day"), day.Day());
}

services::ResultLook DailyResults::WithStar(float progress) {
    return {
        .Mark = engine::Assets().Get<engine::Template>("dailychallenge/star"),
        .FillMark =
            [this, progress](engine::Node& mark) {
                _star = mark;
                mark.Get<ResultStar>()->Fill(progress);
            },
    };
}

services::ResultLook DailyResults::Won(const DailyChallengeGameData& level) {
    using enum services::WinScreenButtonType;
    services::ResultLook look = WithStar(1);
    look.ScreenId = "dc_win_screen";
    look.LineKey = "dc_complete_no_reward";
    look.LineValues = {TitleOf(level.Date)};
    look.Buttons = {{Continue, [this] { OpenCalendar(true); }}};
    look.Back = look.Buttons[Continue];
    return look;
}

services::ResultLook DailyResults::Lost(const DailyChallengeGameData& level, std::function<void()> restart) {
    using enum services::WinScreenButtonType;
    services::ResultLook look = WithStar(level.LevelProgress());
    look.ScreenId = "dc_lose_screen";
    look.TitleKey = "dc_losescreen_title";
    look.TitleValues = {std::to_string(PercentOf(level))};
    look.LineKey = "dc_losescreen_text";
    look.Picture = engine::Assets().Get<engine::Template>("dailychallenge/board");
    look.FillPicture = [board = level.LevelData()](
                           engine::Node& picture) { picture.Get<gameplay::LevelPicture>()->Show(*board); };
    const auto leave = [this](const char* how) {
        Log.Send("dc_lose_screen_close", {"default", how});
        OpenCalendar(false);
    };
    look.Back = [leave] { leave("back"); };
    look.Buttons = {
        {Next,
            [restart = std::move(restart)] {
                Log.Send("dc_lose_screen_close", {"default", "restart"});
                restart();
            }},
        {Main, [leave] { leave("calendar"); }},
    };
    look.ButtonTextKeys = {{Next, "dc_losescreen_restart"}, {Main, "dc_losescreen_calendar"}};
    return look;
}

void DailyResults::OpenCalendar(bool withStar) {
    CalendarOpening opening{.From = ShowCalendarPlacement::win_screen};
    if (withStar && _star) opening.Star = ui::Flight::Lift(*_star);
    _game.OpenCalendar(std::move(opening));
}

void DailyResults::ReportWon(const DailyChallengeGameData& level) const {
    Log.Send("dc_win_screen",
        {"default",
            "",
            level.LevelId(),
            MonthOfResult(level.Date),
            DayText(level.Date),
            DayDifference(level.Date)});
}

void DailyResults::ReportLost(const DailyChallengeGameData& level) const {
    Log.Send("dc_lose_screen",
        {"default",
            PercentOf(level),
            "",
            level.LevelId(),
            MonthOfResult(level.Date),
            DayText(level.Date),
            DayDifference(level.Date)});
}

}  // namespace dailychallenge
