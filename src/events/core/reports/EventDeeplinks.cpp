#include "events/core/reports/EventDeeplinks.h"

#include "engine/data/ValueText.h"
#include "events/core/api/EventsController.h"
#include "events/core/life/EventTime.h"
#include "platform/native/QuellDeeplink.h"

#include <cctype>

namespace events {

namespace {

std::optional<std::uint32_t> Number(std::string_view text) {
    std::uint32_t value = 0;
    return engine::ParseWhole(text, value) ? std::optional(value) : std::nullopt;
}

}  // namespace

std::optional<EventNotificationIntent> EventNotificationIntent::Parse(std::string_view text) {
    constexpr std::string_view marker = "events_core:";
    if (text.size() < marker.size()) return std::nullopt;
    for (std::size_t i = 0; i < marker.size(); ++i) {
        if (std::tolower(static_cast<unsigned char>(text[i])) != marker[i]) return std::nullopt;
    }
    text.remove_prefix(marker.size());
    const auto colon = text.find(':');
    const bool namesEvent = colon != std::string_view::npos;
    const auto kind = Number(text.substr(0, colon));
    const auto event = namesEvent ? Number(text.substr(colon + 1)) : std::nullopt;
    const bool isSound = kind && (event || !namesEvent);
    return isSound ? std::optional(EventNotificationIntent{*kind, event}) : std::nullopt;
}

bool EventDeeplinks::TryOpenDeeplink(const std::string& deeplink) {
    const auto intent = EventNotificationIntent::Parse(deeplink);
    const auto link = intent ? std::nullopt : platform::QuellDeeplink::TryParseDeeplink(deeplink);
    if (!intent && !link) return false;
    for (const EventList* kind : _events.Kinds()) {
        const bool isMeant =
            intent ? kind->Info().Id == intent->EventTypeId : kind->Info().Target == link->Target;
        if (!isMeant) continue;
        if (intent) return TryOpen(*kind, intent->EventId, deeplink);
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
    MetaOf(kind.Info()).Send("lo_deeplink", {deeplink, 0});
    return false;
}

}  // namespace events
