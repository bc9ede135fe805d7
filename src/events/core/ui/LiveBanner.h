#pragma once

#include "banners/carousel/Banner.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/ui/EventBanner.h"
#include "services/features/Feature.h"

#include <functional>
#include <optional>
#include <string>

namespace events {

/// The banner of a live event, while the event wants one.
class LiveBanner final : public engine::Tracked {
public:
    LiveBanner(LiveEvent& event, std::function<void()> tap);

private:
    EventBannerState State() const;
    void Follow();

    LiveEvent& _event;
    std::string _type;
    std::optional<banners::Banner> _banner;  // none until its package is ready
    std::function<void()> _tap;
    services::Feature _game;  // the last member, so that it is removed before the objects that it uses
};

}  // namespace events
