#include "events/core/ui/EventBanner.h"

#include "banners/frame/BannerFrame.h"
#include "events/core/ui/EventBannerArt.h"
#include "events/core/ui/WidgetIds.h"

#include <utility>

namespace events {

namespace {

constexpr int Priority = 3;  // banners of the daily challenge and tournaments come before those of events

}  // namespace

banners::BannerData MakeEventBanner(const EventFace& event, std::function<EventBannerState()> state) {
    const auto fill = [state = std::move(state),
                          play = event.Key("banner_play"),
                          done = event.Key("banner_done"),
                          end = event.End,
                          usual = WithColors(*event.Content->Feature(), {event.Kind->BannerColors}),
                          won = WithColors(*event.Content->Feature(), {event.Kind->WonBannerColors})](
                          banners::BannerFrame& frame) {
        const EventBannerState now = state();
        frame.GetNode().GetOrAdd<core::FeatureScope>().Use(now == EventBannerState::Done ? won : usual);
        frame.Get<EventBannerArt>()->Show(engine::NameOf(now));
        frame.SetButton(now == EventBannerState::Locked ? "events_locked_banner"_text
                        : now == EventBannerState::Play ? play
                        : now == EventBannerState::Done ? done
                                                        : "");
        const bool runs = now == EventBannerState::Play || now == EventBannerState::Done;
        if (runs && end) {
            frame.SetEnd(*end);
        } else {
            frame.RemoveEnd();
        }
    };
    return {.Id = WidgetIdOf(event),
        .OrderPriority = Priority,
        .Template = event.Get<engine::Template>("banner"),
        .Feature = event.Content->Feature(),
        .Fill = fill};
}

std::string TypeOfEventBanner(const EventFace& event) {
    const auto banner = event.Get<engine::Template>("banner");
    const auto* art = banner ? banner->Peek<EventBannerArt>() : nullptr;
    return art && !art->Type().empty() ? art->Type() : "standard";
}

}  // namespace events
