#pragma once

#include "banners/carousel/Banner.h"
#include "engine/base/EnumNames.h"
#include "events/core/ui/EventFace.h"

#include <functional>

namespace events {

enum class EventBannerState { Locked, Play, Done, Over };
constexpr auto Names(EventBannerState) {
    using engine::Named;
    return std::array{
        Named{EventBannerState::Locked, "locked"},
        Named{EventBannerState::Play, "play"},
        Named{EventBannerState::Done, "done"},
        Named{EventBannerState::Over, "over"},
    };
}

/// An event's banner for the menu's carousel. `state` is asked each time it is filled.
banners::BannerData MakeEventBanner(const EventFace& event, std::function<EventBannerState()> state);
/// What the log calls that banner.
std::string TypeOfEventBanner(const EventFace& event);

}  // namespace events
