#pragma once

#include "banners/carousel/Banner.h"
#include "engine/base/EnumNames.h"
#include "events/core/ui/EventFace.h"

#include <string>

namespace events {

enum class EventBannerState { Locked, Play, Done, Over };
engine::InCamelCase Names(EventBannerState);

/// An event's banner for the menu's carousel. Its `Fill` must call `FillEventBanner`.
banners::BannerData MakeEventBanner(const EventFace& event);
void FillEventBanner(banners::BannerFrame& frame, const EventFace& event, EventBannerState state);
/// The banner's type in analytics.
std::string TypeOfEventBanner(const EventFace& event);

}  // namespace events
