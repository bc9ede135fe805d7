#include "events/core/reports/EventDeeplinks.h"

#include "engine/data/ValueText.h"
#include "events/core/api/EventsController.h"
#include "events/core/life/EventTime.h"
#include "platform/native/QuellDeeplink.h"

namespace events {

namespace {

std::optional<std::uint32_t> Number(std::string_view text) {
    std::uint32_t value = 0;
    return engine::ParseWhole(text, value) ? std::optional(value) : std::nullopt;
}

}  // namespace

bool EventDeeplinks::TryOpenDeeplink(const std::string& deeplink) {
    const auto link = platform::QuellDeeplink::TryParseDeeplink(deeplink);
    if (!link) return false;
    for (const EventList* kind : _events.Kinds()) {
        if (kind->Info().Target != link->Target) continue;
        const auto id = link->Parameters.find("eventid");
        return TryOpen(*kind, id == link->Parameters.end() ? std::nullopt : Number(id->second), deeplink);
    }
    return false;
}

bool EventDeeplinks::TryOpen(
    const EventList& kind, std::optional<std::uint32_t> id, const std::string& deeplink) const {
    auto* screens = _events.Screens();
    if (_events.IsHidden(kind.Info())) return false;
    for (const auto& event : kind.Live()) {
        const bool isMeant = event && (!id || event->Id() == *id);
        if (!isMeant || !screens || !event->CanShowFullUi() || Now() >= event->Record().FinishDate())
            continue;
        const AnalyticsEventMeta meta = event->Meta();
        if (!screens->OpenScreen(*event, {.Placement = "g_event_reminder"})) continue;
        meta.Send("lo_deeplink", {deeplink, 1});
        return true;
    }
    // Some kinds also report which event couldn't be opened.
    const LiveEvent* named = id && kind.Info().IsReportedAsSeen ? kind.Find(*id) : nullptr;
    (named ? named->Meta() : MetaOf(kind.Info())).Send("lo_deeplink", {deeplink, 0});
    return false;
}

}  // namespace events
