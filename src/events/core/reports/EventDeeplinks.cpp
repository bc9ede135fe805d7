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
    if (const auto intent = EventNotificationIntent::Parse(deeplink)) {
        return TryOpen(intent->EventTypeId, intent->EventId, deeplink);
    }
    const auto link = platform::QuellDeeplink::TryParseDeeplink(deeplink);
    if (!link) return false;
    for (const EventList* kind : _events.Kinds()) {
        if (kind->Info().Target != link->Target) continue;
        const auto id = link->Parameters.find("eventid");
        const auto event = id == link->Parameters.end() ? std::nullopt : Number(id->second);
        return TryOpen(kind->Info().Id, event, deeplink);
    }
    return false;
}

bool EventDeeplinks::TryOpen(
    std::uint32_t kind, std::optional<std::uint32_t> id, const std::string& deeplink) const {
    auto* screens = _events.Screens();
    const std::string placement(engine::NameOf(OpenPlacement::g_event_reminder));
    for (const EventList* list : _events.Kinds()) {
        const EventTypeInfo& info = list->Info();
        if (info.Id != kind || _events.IsHidden(list->Info())) continue;
        for (const auto& event : list->Live()) {
            const bool isMeant = event && (!id || event->Id() == *id);
            if (!isMeant || !screens || !event->CanShowFullUi() || Now() >= event->Record().FinishDate())
                continue;
            const AnalyticsEventMeta meta = event->Meta();
            if (!screens->OpenScreen(*event, {.Placement = placement})) continue;
            meta.Send("lo_deeplink", {deeplink, 1});
            return true;
        }
        MetaOf(info).Send("lo_deeplink", {deeplink, 0});
    }
    return false;
}

}  // namespace events
