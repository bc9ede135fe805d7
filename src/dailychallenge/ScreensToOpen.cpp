#include "dailychallenge/ScreensToOpen.h"

#include "core/container/ProjectContext.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "dailychallenge/ui/CupWindow.h"
#include "dailychallenge/ui/DailyTutorial.h"
#include "engine/assets/Assets.h"
#include "engine/debug/Player.h"
#include "engine/run/Routine.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "ui/windows/IWindowsManager.h"

#include <functional>

namespace dailychallenge {

namespace {

void OpenCalendar(DailyChallengeFacade& daily) {
    services::SceneHelper::LoadScene(services::ProjectScenes::Menu, [&daily] {
        daily.Progress().TutorialSeen();  // otherwise the tutorial would cover the calendar
        daily.OpenCalendar({.From = ShowCalendarPlacement::start_screen});
    });
}

/// Opens a window over the calendar.
void OverCalendar(DailyChallengeFacade& daily, const std::function<void(ui::IWindowsManager&)>& open) {
    OpenCalendar(daily);
    engine::Run(daily, [open]() -> engine::Routine {
        co_await engine::Until([] { return engine::FindShown("dc_calendar") != nullptr; });
        co_await engine::Seconds(1);  // until the calendar has appeared
        open(*core::ProjectContext::GetInstance<ui::IWindowsManager>());
    });
}

void ShowCup(DailyChallengeFacade& daily, ui::IWindowsManager& windows) {
    MonthState month = daily.Calendar().Months().back();
    month.Cup.Stars = month.Cup.Needed;
    windows.Open<CupWindow>({month, {}}, {.IsPopup = true});
}

void EndLevel(DailyChallengeFacade& daily, float progress) {
    daily.Play().Press(Today(), PlayClickSource::calendar);
    engine::Run(daily, [progress]() -> engine::Routine {
        co_await engine::Until([] { return engine::FindFirst<gameplay::GameBoard>() != nullptr; });
        co_await engine::Seconds(3);  // until all arrows of the board have appeared
        auto& modes = services::Modes();
        modes.CurrentGame()->SetLevelProgress(progress);
        modes.OpenWinScreen(
            modes.CurrentGame(), engine::FindFirst<gameplay::GameBoard>()->ResetArrowsAndGetTexture());
    });
}

}  // namespace

void AddScreensToOpen(services::Feature& game, DailyChallengeFacade& daily) {
    game.AddScreen({"dc_calendar", [&daily] { OpenCalendar(daily); }});
    game.AddScreen({"dc_tutorial", [&daily] {
                        OverCalendar(daily, [](ui::IWindowsManager& windows) {
                            windows.Open<DailyTutorial>(
                                {engine::Assets().Get<ui::SlidedPages>("dailychallenge/tutorial_pages")},
                                {.IsPopup = true});
                        });
                    }});
    game.AddScreen({"dc_get_award",
        [&daily] {
            OverCalendar(daily, [&daily](ui::IWindowsManager& windows) { ShowCup(daily, windows); });
        },
        3});
    game.AddScreen({"dc_win_screen", [&daily] { EndLevel(daily, 1); }, 4});
    game.AddScreen({"dc_lose_screen", [&daily] { EndLevel(daily, 0.6f); }, 4});
}

}  // namespace dailychallenge
