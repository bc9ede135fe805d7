#pragma once

#include "banners/carousel/Banner.h"
#include "engine/draw/Image.h"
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

/// The picture on today's banner.
class TodayArt final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(float progress);

private:
    engine::Ref<ui::RoundedProgressBar> _ring;
    // Parts of the banner's picture that are hidden until the day is begun.
    std::vector<engine::Ref<engine::Node>> _begun;
    engine::Ref<engine::Node> _done;
    engine::Ref<engine::Image> _button;
    engine::Ref<ui::ThemedColor> _buttonText;
};

/// The menu's banner for today's level. It is always there.
class DailyBanner final : public engine::Tracked {
public:
    DailyBanner(DailyChallengeFacade& game, Calendar& calendar);

    banners::Banner& Banner() { return _banner; }

private:
    void Fill(banners::BannerFrame& frame);
    /// Reports once in each session that the menu has the banner, even if the player must scroll to see it,
    /// and again when the level has been downloaded.
    void ReportShown();
    /// Starts the level if it is downloaded and not done. Otherwise opens the calendar.
    void Tap() const;

    DailyChallengeFacade& _game;
    // The session in which the banner was last reported, and whether the level was downloaded then.
    std::optional<std::pair<int, bool>> _reported;
    banners::Banner _banner;
};

}  // namespace dailychallenge
