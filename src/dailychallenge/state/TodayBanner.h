#pragma once

#include "engine/base/Date.h"
#include "engine/base/Ref.h"

#include <optional>
#include <utility>

namespace dailychallenge {

class DailyChallengeFacade;

/// Today, as the banner on the menu draws it. `Calendar().Changed` tells when to draw it anew.
struct TodayState {
    engine::Date Day;
    float Progress = 0;  // 1: done
    const char* ButtonTextKey = "";
};

/// What the banner does, whatever it looks like.
class TodayBanner final : public engine::Tracked {
public:
    explicit TodayBanner(DailyChallengeFacade& game) : _game(game) {}

    TodayState Now() const;
    /// It has come into sight. The log hears of it once a session, and once more when the level has arrived.
    void Shown();
    /// Into the level at once, if it is here and to be played; else into the calendar.
    void Tap();

private:
    DailyChallengeFacade& _game;
    std::optional<std::pair<int, bool>> _told;  // in which session, and whether the level was here
};

}  // namespace dailychallenge
