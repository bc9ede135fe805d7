#pragma once

#include "banners/carousel/Banner.h"
#include "engine/scene/Node.h"
#include "ui/kit/ProgressBars.h"
#include "ui/themes/ThemedComponents.h"

#include <optional>
#include <utility>
#include <vector>

namespace banners {
class BannerFrame;
}

namespace dailychallenge {

class Calendar;
class DailyChallengeFacade;

/// What today's banner draws beside its words.
class TodayArt final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(float progress);

private:
    engine::Ref<ui::RoundedProgressBar> _ring;
    std::vector<engine::Ref<engine::Node>> _begun;  // what a day that wasn't begun doesn't have
    engine::Ref<engine::Node> _done;
    engine::Ref<ui::ThemedColor> _buttonText;
};

/// The banner of the daily challenge on the menu: always there, and always today's.
class DailyBanner final : public engine::Tracked {
public:
    DailyBanner(DailyChallengeFacade& game, Calendar& calendar);

    banners::Banner& Banner() { return _banner; }

private:
    void Fill(banners::BannerFrame& frame) const;
    /// The log hears of it once a session, and once more when the level has arrived.
    void ReportSeen();
    /// Into the level at once, if it is here and to be played; else into the calendar.
    void Tap() const;

    DailyChallengeFacade& _game;
    std::optional<std::pair<int, bool>> _reported;  // in which session, and whether the level was here
    banners::Banner _banner;
};

}  // namespace dailychallenge
