#include "dailychallenge/state/TodayBanner.h"

#include "core/container/ProjectContext.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/server/DailyLevels.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "engine/net/Reachability.h"
#include "platform/native/IQuellAppController.h"

namespace dailychallenge {

TodayState TodayBanner::Now() const {
    const float progress = _game.Progress().Of(Today());
    return {.Day = Today(),
        .Progress = progress,
        .ButtonTextKey = progress == 0   ? "dc_banner_play"
                         : progress == 1 ? "dc_banner_completed"
                                         : "dc_banner_continue"};
}

void TodayBanner::Shown() {
    const int session = core::ProjectContext::GetInstance<platform::IQuellAppController>()->SessionNumber();
    const std::pair now{session, _game.Levels().IsHere(Today())};
    if (_told == now) return;
    _told = now;
    const bool isFromFolder = !_game.Settings().LevelFolder.empty();
    Log.Send("dc_banner", {isFromFolder ? "" : now.second ? "ready" : "loading"});
}

void TodayBanner::Tap() {
    const bool isDone = _game.Progress().IsDone(Today());
    if (!isDone && _game.Levels().IsHere(Today())) {
        return _game.Play().Press(Today(), PlayClickSource::banner);
    }
    if (!isDone && engine::IsOffline()) {
        Log.Send("dc_no_content", {PopupReason::no_internet});
    }
    _game.Calendar().ChooseOpenMonth();
    _game.OpenCalendar({.From = ShowCalendarPlacement::banner, .PlaysAtOnce = !isDone});
}

}  // namespace dailychallenge
