#pragma once

#include "banners/carousel/Banner.h"
#include "engine/base/EnumNames.h"
#include "events/core/ui/EventFace.h"

#include <functional>

namespace events {

enum class EventBannerState { Locked, Play, Done, Over };
engine::InCamelCase Names(EventBannerState);

/// An event's banner for the menu's carousel. `state` is called each time that the banner is filled.
banners::BannerData MakeEventBanner(const EventFace& event, std::function<EventBannerState()> state);
/// The banner's type in analytics.
std::string TypeOfEventBanner(const EventFace& event);

}  // namespace events
