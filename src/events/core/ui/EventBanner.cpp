#include "events/core/ui/EventBanner.h"

#include "banners/frame/BannerFrame.h"
#include "events/core/ui/EventBannerArt.h"
#include "events/core/ui/WidgetIds.h"

namespace events {

namespace {

constexpr int Priority = 3;  // banners of the daily challenge and tournaments come before those of events

}  // namespace

banners::BannerData MakeEventBanner(const EventFace& event) {
    return {.Id = BannerIdOf(event),
        .OrderPriority = Priority,
        .Template = event.Get<engine::Template>("banner"),
        .Feature = event.Content->Feature()};
}

void FillEventBanner(banners::BannerFrame& frame, const EventFace& event, EventBannerState state) {
    using enum EventBannerState;
    frame.GetNode().GetOrAdd<core::FeatureScope>().Use(WithColors(
        *event.Content->Feature(), {state == Done ? event.Kind->WonBannerColors : event.Kind->BannerColors}));
    frame.Get<EventBannerArt>()->Show(engine::NameOf(state));
    frame.SetButton(state == Locked ? "events_locked_banner"_text
                    : state == Play ? event.Key("banner_play")
                    : state == Done ? event.Key("banner_done")
                                    : "");
    const bool runs = state == Play || state == Done;
    if (runs && event.End) {
        frame.SetEnd(*event.End);
    } else {
        frame.RemoveEnd();
    }
}

std::string TypeOfEventBanner(const EventFace& event) {
    const auto banner = event.Get<engine::Template>("banner");
    const auto* art = banner ? banner->Peek<EventBannerArt>() : nullptr;
    return art && !art->Type().empty() ? art->Type() : "standard";
}

}  // namespace events
