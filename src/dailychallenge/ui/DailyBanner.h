#pragma once

#include "banners/carousel/Banner.h"
#include "engine/scene/Node.h"
#include "ui/kit/ProgressBars.h"

#include <vector>

namespace banners {
class BannerFrame;
}

namespace dailychallenge {

class Calendar;
class TodayBanner;

/// What today's banner draws beside its words.
class TodayArt final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(float progress);

private:
    engine::Ref<ui::RoundedProgressBar> _ring;
    std::vector<engine::Ref<engine::Node>> _begun;  // what a day that wasn't begun doesn't have
    engine::Ref<engine::Node> _done;
};

/// The banner of the daily challenge on the menu: always there, and always today's.
class DailyBanner final : public engine::Tracked {
public:
    DailyBanner(Calendar& calendar, TodayBanner& today);

    banners::Banner& Banner() { return _banner; }

private:
    void Fill(banners::BannerFrame& frame) const;

    TodayBanner& _today;
    banners::Banner _banner;
};

}  // namespace dailychallenge
